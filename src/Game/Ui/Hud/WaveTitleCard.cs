namespace Quellor;

/// <summary>
/// "WAVE 7" in large letters when a wave begins. It takes its turn in the middle of the screen, where it replaces a banner that says the same.
/// </summary>
public sealed partial class WaveTitleCard
{
    private const float Life = 4.4f;
    private const float FadeIn = 0.35f, FadeOut = 0.6f;
    private const float RuleWidth = 560f;

    private readonly UiRect _card;
    private readonly CanvasGroup _group;
    private readonly UiRect _band;
    private readonly LocText _title;
    private readonly LocText _sub;
    private readonly UiImage _rule;
    private readonly UiImage? _emblem;
    private (string Language, float Room) _laidOutFor;
    private int _ticket;

    public WaveTitleCard(UiRect hud)
    {
        var top = new Vector2(0.5f, 1f);
        _card = UiKit.Rect("WaveTitleCard", hud, top, top, new(0f, -150f), new(1000f, 220f));
        MarkRoom.KeepOff(_card);
        _group = _card.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer, _group.Interactable) = (0f, false, false);
        _band = UiKit.Image("Band", _card, top, top, new(0f, -12f), new(900f, 186f), Color.Black.WithAlpha(0.42f), HudArt.CentreBand).Rect;
        _title = UiKit.Text("Title", _card, top, top, new(0f, -30f), new(1000f, 90f), 80, TextAlign.Top, UiKit.Ink, bold: true);
        _rule = UiKit.Image("Rule", _card, top, new(0.5f), new(0f, -128f), new(0f, 2f), UiKit.Accent.WithAlpha(0.85f), UiKit.White);
        _sub = UiKit.Text("Sub", _card, top, top, new(0f, -140f), new(1000f, 34f), 28, TextAlign.Top, UiKit.Ink);
        _emblem = UiTheme.EmblemImage(_card, "Emblem", top, new(1f, 0.5f), new(-200f, -78f), 88f);
        UiTheme.Apply(_card, hud: true);
        MenuSkin.OneLine(_title);
        MenuSkin.OneLine(_sub);
    }

    /// <summary>How far down the title comes from the upper edge, or 0.</summary>
    public float Foot => _group.Alpha > 0.05f ? -_rule.Rect.Position.Y - _card.Position.Y : 0f;

    public void Show(int wave, string name, WaveModifier modifier)
    {
        _ticket = HudCentre.Push(CentreChannel.WaveCard, CentrePrio.Reward, Life, CentreRules.WaveKey(wave));
        _title.Text = "WAVE " + Numbers.Of(wave);
        _sub.Text = WaveThemes.BannerLine(wave, name, modifier);
        _laidOutFor = default;
    }

    /// <summary>Between the corners of the display, with the emblem before the first letter.</summary>
    private void LayOut(float room)
    {
        (_title.Rect.SizeDelta, _sub.Rect.SizeDelta) = (new Vector2(room, 90f), new Vector2(room, 34f));
        _band.SizeDelta = new Vector2(Math.Max(_title.PreferredWidth, _sub.PreferredWidth) + 420f, _sub.Text.Length > 0 ? 186f : 140f);
        if (_emblem.Exists()) _emblem.Rect.Position = new Vector2(-_title.PreferredWidth * 0.5f - 20f, -78f);
    }

    /// <summary>The title settles into its size while the rule grows under it; the line below comes last.</summary>
    public void Tick()
    {
        var age = HudCentre.ShownFor(_ticket);
        _group.Alpha = age < 0f ? 0f : Maths.Clamp01(Math.Min(HudCentre.Alpha(_ticket), Math.Min(age / FadeIn, (Life - age) / FadeOut)));
        if (_group.Alpha <= 0f) return;
        // The player may have taken up another language meanwhile, or a larger display.
        var now = (Loc.Lang, Room: PlayerHud.Local.Live()?.TopRoom ?? 1000f);
        if (_laidOutFor != now) LayOut(now.Room);
        _laidOutFor = now;
        _title.Rect.Scale = new Vector2(1.12f - 0.12f * EaseOut(age / 0.6f));
        _rule.Rect.SizeDelta = new Vector2(RuleWidth * EaseOut((age - 0.15f) / 0.8f), 2f);
        // Whoever is down is told so in its place.
        _sub.Enabled = PlayerCombat.Local.Live()?.health is not { IsDowned: true };
        _sub.Color = UiKit.Ink.WithAlpha(Maths.Clamp01((age - 0.3f) / 0.4f));
    }

    private static float EaseOut(float part) => 1f - MathF.Pow(1f - Maths.Clamp01(part), 3f);
}
