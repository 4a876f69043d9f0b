namespace Quellor;

/// <summary>
/// "LAST ONE STANDING", for as long as nobody else of the squad is on his feet, and what that means for the run.
/// </summary>
public sealed class LastStandBanner
{
    public enum Situation : byte { PartnerDead, PartnerDowned, HasSecondWind }

    private const float Width = 820f, Height = 84f, TopY = -196f, Edge = 3f;
    private const float Dimmed = 0.3f, SidestepRate = 600f;

    private static readonly Color Red = new(0.95f, 0.18f, 0.12f);

    private readonly UiRect _banner;
    private readonly CanvasGroup _group;
    private readonly UiImage[] _edges;
    private readonly UiText _title, _line;
    private bool _active;
    private Situation? _shown;
    private float _below;

    public LastStandBanner(UiRect hud)
    {
        Vector2 top = new(0.5f, 1f), bottom = new(0.5f, 0f), left = new(0f, 0.5f), right = new(1f, 0.5f);
        _banner = UiKit.Rect("LastStand", hud, top, top, new(0f, TopY), new(Width, Height));
        MarkRoom.KeepOff(_banner, whole: true);
        _group = _banner.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer, _group.Interactable) = (0f, false, false);
        UiKit.Image("Backing", _banner, new(0.5f), new(0.5f), Vector2.Zero, new(Width, Height), new Color(0.12f, 0.01f, 0.01f, 0.72f), UiKit.White);
        _edges =
        [
            UiKit.Image("T", _banner, top, top, Vector2.Zero, new(Width, Edge), Red, UiKit.White),
            UiKit.Image("B", _banner, bottom, bottom, Vector2.Zero, new(Width, Edge), Red, UiKit.White),
            UiKit.Image("L", _banner, left, left, Vector2.Zero, new(2f * Edge, Height), Red, UiKit.White),
            UiKit.Image("R", _banner, right, right, Vector2.Zero, new(2f * Edge, Height), Red, UiKit.White),
        ];
        _title = UiKit.Text("Title", _banner, top, top, new(0f, -6f), new(Width - 40f, 42f), 38, TextAlign.Top, Red, bold: true);
        _title.Text = "LAST ONE STANDING";
        _line = UiKit.Text("Sub", _banner, bottom, bottom, new(0f, 8f), new(Width - 40f, 30f), 24, TextAlign.Bottom, UiKit.Ink);
    }

    /// <summary>How far down it comes from the upper edge, or 0.</summary>
    public float Foot => _group.Alpha > 0f ? Height * _banner.Scale.Y - _banner.Position.Y : 0f;

    public static string Line(Situation situation) => situation switch
    {
        Situation.HasSecondWind => "Second Wind kit ready — get up at full health with a 10 s shield",
        Situation.PartnerDowned => "Get your partner up — if you go down, the run ends",
        _                       => "If you go down, the run ends",
    };

    /// <param name="delta">Seconds.</param>
    /// <param name="show">Nobody else stands.</param>
    /// <param name="situation">Why.</param>
    /// <param name="room">Units that are free between the corners.</param>
    /// <param name="clearTo">Units from the top that a message up there takes, or 0: the banner steps below it and dims.</param>
    /// <param name="taken">The same of a button, below which it stays bright.</param>
    public void Tick(float delta, bool show, Situation situation, float room, float clearTo, float taken)
    {
        if (show && !_active)
        {
            AudioPlayer.Cue2D("UI/blip__laststand", Sfx.Beep, 0.45f, 0.55f);
            RadioVoice.OnLastStand(situation == Situation.PartnerDowned);
        }

        _active = show;
        _group.Alpha = Maths.MoveTowards(_group.Alpha, !show ? 0f : clearTo > 0f ? Dimmed : 1f, (show ? 3f : 2f) * delta);
        if (_group.Alpha <= 0f) return;
        _below = Maths.MoveTowards(_below, Math.Max(0f, Math.Max(clearTo, taken - HudEdges.Top) + TopY), SidestepRate * delta);
        _banner.Position = new Vector2(0f, TopY - _below - HudEdges.Top);
        _banner.Scale = new Vector2(Math.Min(1f, room / Width));
        if (show && _shown != situation)
        {
            _shown = situation;
            (_line.Text, _line.Color) = (Line(situation), situation == Situation.HasSecondWind ? UiKit.Ok : UiKit.Ink);
        }

        var beat = 0.5f + 0.5f * MathF.Sin(5f * Clock.Time);
        foreach (var edge in _edges) edge.Color = Red.WithAlpha(0.45f + 0.55f * beat);
        _title.Color = Color.Lerp(Red, UiKit.Ink, 0.25f * beat);
        _title.Rect.Scale = new Vector2(1f + 0.03f * beat);
    }
}
