/*
 * Lays a pulsing glow over the filled part of the health bar, with a plus at its end and a line
 * that states the healing rate. BuildMedkit needs _hpFill and _vitRoot to exist already and leaves
 * all three hidden. TickMedkit then works from a deadline and an alpha, both on unscaled time.
 */
namespace Quellor;

// On the health bar: a medkit that lies close is healing the player.
public sealed partial class PlayerHud
{
    /// <summary>Seconds for which it stays after he has left, and how fast it comes and goes, a second.</summary>
    private const float MedkitHold = 0.3f, MedkitFades = 6f;

    private static readonly Color Mint = new(0.45f, 1f, 0.6f);

    private UiImage _medkitGlow = null!;
    private UiText _medkitPlus = null!, _medkitLine = null!;
    /// <summary>
    /// The deadline starts below zero, so nothing shows before the first healing.
    /// </summary>
    private float _medkitAlpha, _medkitUntil = -1f;

    private void BuildMedkit()
    {
        _medkitGlow = UiKit.Image("MedkitGlow", _hpFill.Rect.Parent!, new(0f, 0.5f), new(0f, 0.5f), Vector2.Zero, new(0f, HpBarH), Mint, UiKit.White);
        _medkitPlus = UiKit.Text("MedkitPlus", _hpFill.Rect.Parent!, new(0f, 0.5f), Middle, Vector2.Zero, new(24f), 22, TextAlign.Center, Mint, bold: true);
        _medkitLine = UiKit.Text("MedkitLine", _vitRoot, LowerLeft, LowerLeft, Vector2.Zero, new(200f, 20f), 15, TextAlign.BottomLeft, Mint, bold: true);
        _medkitPlus.Text = "+";
        _medkitLine.Text = $"MEDKIT +{Maths.RoundToInt(MedkitRules.PlayerPerSecond)}/s";
        ShowMedkit(false);
    }

    private void TickMedkit()
    {
        var now = Clock.UnscaledTime;
        // Each tick of healing pushes the deadline on by 0.3 s, so a short step out of reach
        // doesn't make it flicker. With less than half a point missing, the bar counts as full.
        if (health!.IsAlive && health.Current < health.max - 0.5f && Medkit.Covers(Transform.Position)) _medkitUntil = now + MedkitHold;
        _medkitAlpha = Maths.MoveTowards(_medkitAlpha, now < _medkitUntil ? 1f : 0f, MedkitFades * Clock.UnscaledDelta);
        ShowMedkit(_medkitAlpha > 0.01f);
        if (_medkitAlpha <= 0.01f) return;
        var (filled, beat) = (health.Fraction * BarWidth, 0.5f + 0.5f * MathF.Sin(6.5f * now));
        _medkitGlow.Rect.SizeDelta = new Vector2(filled, HpBarH);
        _medkitGlow.Color = Mint.WithAlpha((0.18f + 0.22f * beat) * _medkitAlpha);
        _medkitPlus.Rect.Position = new Vector2(Math.Clamp(filled, 8f, BarWidth - 8f), 0f);
        _medkitPlus.Rect.Scale = new Vector2(1f + 0.25f * beat);
        // Moves right to leave room while the bonus text is showing.
        _medkitLine.Rect.Position = new Vector2(_hpBonusText.Object.ActiveSelf ? 96f : 0f, 26f);
        Fade(_medkitPlus, Mint, _medkitAlpha);
        Fade(_medkitLine, Mint, _medkitAlpha);
    }

    private void ShowMedkit(bool on)
    {
        Show(_medkitGlow, on);
        Show(_medkitPlus, on);
        Show(_medkitLine, on);
    }
}
