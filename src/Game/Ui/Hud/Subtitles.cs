namespace Quellor;

/// <summary>What is said, in writing: whoever speaks last is read, enemies on a smaller strip of their own below. It fades out when there has been time to read it.</summary>
public sealed class Subtitles : Component
{
    private const float LeastSeconds = 2.6f, FadeSeconds = 0.4f;

    private const float Height = 40f, Padding = 36f, MostWidth = 1200f, At = 205f, EnemiesAt = 168f, EnemiesHeight = 30f;

    /// <summary>Dark enough for every ground, snow included.</summary>
    internal static readonly Color Plate = new(0.02f, 0.05f, 0.06f, 0.82f);

    private static readonly Vector2 Foot = new(0.5f, 0f), Middle = new(0.5f);

    private static Subtitles? _instance, _enemies;

    private CanvasGroup _group = null!;
    private UiImage _back = null!;
    private UiText _line = null!;
    private float _left;

    /// <summary>Of an enemy's name: the colour that the player tells enemies by, light enough to be read.</summary>
    internal static Color EnemyInk => Color.Lerp(GameSettings.EnemyColor, Color.White, 0.45f);

    /// <summary>What stands there now, or nothing.</summary>
    public static string Shown => ReadOn(_instance);

    /// <summary>The same of enemies.</summary>
    public static string EnemiesShown => ReadOn(_enemies);

    /// <param name="colour">Of the name, as six digits.</param>
    /// <param name="seconds">As long as it is heard.</param>
    public static void Show(string who, string colour, string text, float seconds) => Show(ref _instance, "Subtitles", At, Height, 25, who, colour, text, seconds);

    /// <summary>What an enemy shouts takes no friend's words away.</summary>
    public static void ShowEnemy(string who, string text, float seconds) => Show(ref _enemies, "EnemySubtitles", EnemiesAt, EnemiesHeight, 20, who, EnemyInk.ToHex().TrimStart('#'), text, seconds);

    private static string ReadOn(Subtitles? one) => one.Live() is { _left: > 0f } strip ? strip._line.Text : "";

    private static void Show(ref Subtitles? one, string name, float at, float height, int size, string who, string colour, string text, float seconds)
    {
        if (!GameSettings.Subtitles || text.Length == 0 || PlayerHud.Local.Live()?.Root.Live() is not { } root) return;
        if (one.Live() is not { } strip || strip.Transform.Parent != root.Transform)
        {
            if (one.Exists()) one.Object.Destroy();
            one = strip = Build(root, name, at, height, size);
        }

        strip._line.Text = $"<color=#{colour}>{(who.Length == 0 ? "ALLY" : who.ToUpperInvariant())}:</color>  {text}";
        (strip._left, strip._group.Alpha) = (Math.Max(LeastSeconds, seconds), 1f);
        strip.Fit();
        var rect = strip.Object.Get<UiRect>()!;
        at -= PlayerHud.Local!.SpeechDrop;
        // A button may touch the strip, but not the letters.
        rect.Position = new Vector2(PlayerHud.Local.Aside(0.5f * strip._back.Rect.SizeDelta.X, at + 0.5f * (height - size), size), at);
    }

    protected override void OnLateUpdate()
    {
        if (_left <= 0f) return;
        if (!GameSettings.Subtitles) _left = Math.Min(_left, FadeSeconds);
        _left -= Clock.Delta;
        _group.Alpha = Maths.Clamp01(_left / FadeSeconds);
        Fit();
    }

    /// <summary>The words change their language while they stand there.</summary>
    private void Fit() => _back.Rect.SizeDelta = _back.Rect.SizeDelta with { X = Math.Min(MostWidth, _line.PreferredWidth + Padding) };

    private static Subtitles Build(UiRect root, string name, float at, float height, int size)
    {
        var strip = UiKit.Rect(name, root, Foot, Foot, new(0f, at), new(MostWidth, height)).Object.Add<Subtitles>();
        strip._group = strip.Object.Add<CanvasGroup>();
        (strip._group.Alpha, strip._group.BlocksPointer) = (0f, false);
        var rect = strip.Object.Get<UiRect>()!;
        strip._back = UiKit.Image("Back", rect, Middle, Middle, Vector2.Zero, new(MostWidth, height), Plate, UiKit.White);
        strip._line = UiKit.Text("Line", rect, Middle, Middle, Vector2.Zero, new(MostWidth, height), size, TextAlign.Center, UiKit.Ink);
        UiTheme.Apply(rect, hud: true);
        return strip;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = _enemies = null;
}
