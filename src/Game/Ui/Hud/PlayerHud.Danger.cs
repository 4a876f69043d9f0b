/*
 * Turns health and wounds into signs at the edges of the display. TickDanger drives them: it
 * reddens the vignette below half health, lets Wounds darken it and beat the heart, fades the
 * flash that OnHurt sets, and runs the hint, the grit and the damage arcs. BuildDanger and
 * BuildLowHealthHint have to come before it. Timers and alphas in the fields carry the state from
 * one tick to the next.
 */
namespace Quellor;

// Danger without words: edges that redden, grit on the glass, a heartbeat when wounded.
public sealed partial class PlayerHud
{
    private const string LowHpHint = "LOW HEALTH — GET TO COVER";
    private const string WoundedHint = "WOUNDED - go down again this wave and your down timer is halved";
    /// <summary>
    /// The hint starts below the first and is cut short from the second on, so health that wavers
    /// around a quarter doesn't make it flicker.
    /// </summary>
    private const float LowHpBelow = 0.25f, LowHpOver = 0.4f;
    private const float LowHpShow = 3f, LowHpFade = 0.6f;
    private const float LowHpCooldown = 20f;

    private UiImage _vignette = null!;
    private UiImage _speckle = null!;
    private UiImage _hurtFlash = null!;
    private UiText _lowHpText = null!;
    private Downable? _downable;
    private float _speckleAlpha;
    private float _lowHpTimer, _lowHpAge;
    private float _nextLowHpHint;
    private float _heartbeat;
    private bool _wasWounded;

    private void BuildDanger()
    {
        // MenuKeptLayers lists LowHp, HurtFlash and DmgArcs by these names, which keeps them in
        // sight over a live menu. Grit isn't listed and is hidden there.
        _vignette = Overlay("LowHp", UiKit.Vignette, new Color(0.55f, 0f, 0f, 0f));
        _speckle = Overlay("Grit", HudArt.Speckle, Color.White.WithAlpha(0f));
        _hurtFlash = Overlay("HurtFlash", UiKit.Vignette, new Color(0.8f, 0.1f, 0.1f, 0f));
        _arcRoot = UiKit.Rect("DmgArcs", CanvasRoot, Middle, Middle, Vector2.Zero, Vector2.Zero);
        Show(_speckle, false);

        UiImage Overlay(string name, Sprite sprite, Color colour)
        {
            var image = UiKit.Stretch(name, CanvasRoot).Object.Add<UiImage>();
            (image.Sprite, image.Color, image.IsTarget) = (sprite, colour, false);
            return image;
        }
    }

    private void BuildLowHealthHint()
    {
        _lowHpText = UiKit.Text("LowHpHint", Root, Middle, new(0.5f, 0f), new(0f, 104f), new(700f, 32f), 26, TextAlign.Bottom, UiKit.Ink, bold: true);
        MarkRoom.KeepOff(_lowHpText.Rect);
        Show(_lowHpText, false);
    }

    private void TickDanger(float delta)
    {
        var share = health!.Fraction;
        // Nothing at half health, 0.2 at a quarter and 0.4 at zero; the sine swings that down to
        // 70 percent and back.
        var red = new Color(0.5f, 0f, 0f, Maths.Clamp01((0.5f - share) * 2f) * 0.4f * (0.85f + 0.15f * MathF.Sin(6f * Clock.Time)));
        _vignette.Color = Wounds(red, delta);
        _hurtFlash.Color = _hurtFlash.Color.WithAlpha(Maths.MoveTowards(_hurtFlash.Color.A, 0f, 1.2f * delta));
        var alive = health.IsAlive && GameSession.I.Live() is not { IsGameOver: true };
        LowHealthHint(share, alive, delta);
        Grit(share, alive, delta);
        foreach (var arc in _arcs) TickArc(arc, delta);
    }

    /// <summary>Whoever has been down this wave hears his heart, and sees less at the edges.</summary>
    private Color Wounds(Color edge, float delta)
    {
        if (!_downable.Exists()) _downable = Object.Get<Downable>();
        var (wounded, critical) = (_downable.Live() is { IsWounded: true }, _downable.Live() is { IsCritical: true });
        // Asked for on the tick in which the wound begins, not while it lasts. The test handed
        // over turns true once the wound is gone.
        if (wounded && !_wasWounded) ShowHint(HudHint.Wounded, WoundedHint, () => _downable.Live() is not { IsWounded: true });
        _wasWounded = wounded;
        if ((!wounded && !critical) || GameSession.I.Live() is { IsGameOver: true }) return edge;
        _heartbeat -= delta;
        if (_heartbeat <= 0f)
        {
            _heartbeat = critical ? 0.55f : 1f;
            AudioPlayer.Cue2D("Body/heart__beat", Sfx.Land, critical ? 0.55f : 0.3f, 0.45f, critical ? 1.3f : 1f);
        }

        // Swings between about 0.32 and 0.45 when wounded, and between 0.56 and 0.8 when critical.
        // The stronger of the dark and the red edge is shown; they aren't mixed.
        var pulse = (0.85f + 0.15f * MathF.Sin((critical ? 9f : 5f) * Clock.Time)) * (critical ? 0.8f : 0.45f);
        return edge.A < pulse ? new Color(0.08f, 0.08f, 0.1f, pulse) : edge;
    }

    private void LowHealthHint(float share, bool alive, float delta)
    {
        if (share < LowHpBelow && alive && Clock.Time >= _nextLowHpHint)
        {
            // Set before the claim, so a hint that is refused also waits 20 seconds for its next
            // try.
            _nextLowHpHint = Clock.Time + LowHpCooldown;
            // CanShow is asked first, so the centre isn't claimed for a hint that won't appear.
            if (HudHints.CanShow(HudHint.LowHealth) && HudCentre.Claim(CentreChannel.LowHealth, CentrePrio.Danger, LowHpShow))
            {
                HudHints.MarkShown(HudHint.LowHealth);
                UiTheme.Style(_lowHpText, HudScale.Font(IsFull ? 26 : HudRules.HintFont), bold: true);
                _lowHpText.Text = IsFull ? LowHpHint : HudRules.HintText(HudHint.LowHealth);
                (_lowHpTimer, _lowHpAge) = (LowHpShow, 0f);
            }
        }

        if (_lowHpTimer <= 0f) return;
        // Recovery or death leaves no more than the 0.6 seconds of the fade.
        if (share >= LowHpOver || !alive) _lowHpTimer = Math.Min(_lowHpTimer, LowHpFade);
        _lowHpTimer -= delta;
        if (_lowHpTimer <= 0f) HudCentre.Release(CentreChannel.LowHealth);
        _lowHpAge += delta;
        var alpha = Maths.Clamp01(_lowHpTimer / LowHpFade) * Maths.Clamp01(_lowHpAge * 4f);
        Show(_lowHpText, alpha > 0.002f && HudCentre.Holds(CentreChannel.LowHealth));
        Fade(_lowHpText, UiKit.Ink, Math.Min(alpha, HudCentre.AlphaOf(CentreChannel.LowHealth)));
    }

    private void Grit(float share, bool alive, float delta)
    {
        // Fixed at 0.8 while down. Otherwise it grows from 0 at 40 percent health to 0.9 at 5
        // percent; 22.5 percent gives 0.45.
        var target = health!.IsDowned && GameSession.I.Live() is not { IsGameOver: true } ? 0.8f : alive ? Maths.Clamp01((LowHpOver - share) / 0.35f) * 0.9f : 0f;
        // Comes fast and goes slowly: 0.9 is reached in about 0.4 seconds and takes about 2.6 to
        // clear.
        _speckleAlpha = Maths.MoveTowards(_speckleAlpha, target, (target > _speckleAlpha ? 2.5f : 0.35f) * delta);
        // Blood or dirt: the player may have changed his mind.
        _speckle.Sprite = HudArt.Speckle;
        Show(_speckle, _speckleAlpha > 0.004f);
        _speckle.Color = Color.White.WithAlpha(_speckleAlpha);
    }
}
