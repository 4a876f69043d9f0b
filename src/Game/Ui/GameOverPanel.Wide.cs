namespace Quellor;

/// <summary>On a small phone the numbers stand beside the rest, and all of it is as large as the glass allows, but leaves a strip to the film.</summary>
public sealed partial class GameOverPanel
{
    private const float StatsW = 560f, StatsGap = 12f, StatsTop = 60f, Edge = 24f, Largest = 1.5f, LargestBesideFilm = 1.15f;

    private UiRect? _stats;
    private float _wideShift;

    private static bool Wide => MenuKit.Compact;

    /// <summary>Share of the screen, from the left, that the report leaves to the film.</summary>
    public static float FilmRoom => Wide ? 1f - (Edge + (W + StatsGap + StatsW) * LargestBesideFilm) / Math.Max(1920f, 1080f * Screen.Width / Screen.Height) : 0.49f;

    /// <summary>Where the numbers stand, and how wide and far down they begin.</summary>
    private UiRect Numbers => _stats.Live() ?? _panel;

    private float NumbersW => Wide ? StatsW : W;

    private float NumbersTop => Wide ? StatsTop : RowsTop;

    /// <summary>Beside the rest there is a second line for what dealt the damage.</summary>
    private static float ShareRoom => Wide ? 2f * ShareH : ShareH;

    private void BuildWide()
    {
        if (!Wide) return;
        var top = new Vector2(0f, 1f);
        _stats = UiKit.Rect("Stats", _panel, Vector2.One, top, new Vector2(StatsGap, 0f), new Vector2(StatsW, 0f));
        UiKit.Image("Bg", _stats, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Color(0.018f, 0.021f, 0.024f, 0.93f)).Rect.Stretch();
        UiKit.Image("Rule", _stats, top, top, Vector2.Zero, new Vector2(StatsW, 4f), UiTheme.Accent);
    }

    /// <summary>Fits both columns between the edges, and their points below the numbers.</summary>
    private void FitWide(float height)
    {
        if (_stats.Live() is not { } stats) return;
        height = Math.Max(height, StatsTop + _rows.Length * RowH + ShareRoom + BesideH + 2f * Pad);
        (_panel.SizeDelta, stats.SizeDelta) = (new Vector2(W, height), new Vector2(StatsW, height));
        PlaceWide(height);
    }

    private void PlaceWide(float height)
    {
        var scale = Math.Min(Film ? LargestBesideFilm : Largest, Math.Min((Safe.Width - 2f * Edge) / (W + StatsGap + StatsW), (Safe.Height - 2f * Edge) / height));
        _panel.Scale = new Vector2(scale);
        _wideShift = Film ? 0.5f * Safe.Width - Edge - (0.5f * W + StatsGap + StatsW) * scale : -0.5f * (StatsGap + StatsW) * scale;
    }
}
