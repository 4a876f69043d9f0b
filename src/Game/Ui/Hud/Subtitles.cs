namespace Quellor;

/// <summary>The one strip for what is said: whoever speaks last is read. It fades out when there has been time to read it.</summary>
public sealed class Subtitles : Component
{
    private const float LeastSeconds = 2.6f, FadeSeconds = 0.4f;

    private const float Height = 40f, Padding = 36f, MostWidth = 1200f;

    private static readonly Vector2 Foot = new(0.5f, 0f), Middle = new(0.5f);

    private static Subtitles? _instance;

    private CanvasGroup _group = null!;
    private UiImage _back = null!;
    private UiText _line = null!;
    private float _left;

    /// <summary>What stands there now, or nothing.</summary>
    public static string Shown => _instance.Live() is { _left: > 0f } strip ? strip._line.Text : "";

    /// <param name="colour">Of the name, as six digits.</param>
    /// <param name="seconds">As long as it is heard.</param>
    public static void Show(string who, string colour, string text, float seconds)
    {
        if (!GameSettings.Subtitles || text.Length == 0 || PlayerHud.Local.Live()?.Root.Live() is not { } root) return;
        if (_instance.Live() is not { } strip || strip.Transform.Parent != root.Transform) _instance = strip = Build(root);
        strip._line.Text = $"<color=#{colour}>{(who.Length == 0 ? "ALLY" : who.ToUpperInvariant())}:</color>  {text}";
        var width = Math.Min(MostWidth, strip._line.PreferredWidth + Padding);
        strip._back.Rect.SizeDelta = new Vector2(width, Height);
        (strip._left, strip._group.Alpha) = (Math.Max(LeastSeconds, seconds), 1f);
    }

    protected override void OnLateUpdate()
    {
        if (_left <= 0f) return;
        _left -= Clock.Delta;
        _group.Alpha = Maths.Clamp01(_left / FadeSeconds);
    }

    private static Subtitles Build(UiRect root)
    {
        if (_instance.Exists()) _instance.Object.Destroy();
        var strip = UiKit.Rect("Subtitles", root, Foot, Foot, new(0f, 205f), new(MostWidth, Height)).Object.Add<Subtitles>();
        strip._group = strip.Object.Add<CanvasGroup>();
        (strip._group.Alpha, strip._group.BlocksPointer) = (0f, false);
        var rect = strip.Object.Get<UiRect>()!;
        strip._back = UiKit.Image("Back", rect, Middle, Middle, Vector2.Zero, new(MostWidth, Height), new Color(0.02f, 0.05f, 0.06f, 0.55f), UiKit.White);
        strip._line = UiKit.Text("Line", rect, Middle, Middle, Vector2.Zero, new(MostWidth, Height), 25, TextAlign.Center, UiKit.Ink);
        UiTheme.Apply(rect, hud: true);
        return strip;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;
}
