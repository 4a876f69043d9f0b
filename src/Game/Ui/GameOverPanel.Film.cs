namespace Quellor;

// A film may show how it ended. The report then waits for it, and comes up beside the picture instead of over it.
public sealed partial class GameOverPanel
{
    private const float FilmDim = 0.15f, FilmRowsStart = 1f, FilmRankGap = 1.6f, EdgeRoom = 80f, SlideIn = 44f, SlideTime = 0.42f;

    private UiImage _shade = null!;
    private UiImage _black = null!;
    private bool _waited;
    private int _section;

    /// <summary>Keeps the report back. As soon as nobody wants that any more, it is there.</summary>
    public static Held<bool> HoldForCamera { get; } = Held.Flag();

    /// <summary>Something moves behind the report that shall stay in sight.</summary>
    public static Held<bool> Film { get; } = Held.Flag();

    /// <summary>Its sections come one after the other: 0 what ended the run, 1 the numbers, 2 the rank.</summary>
    public static Signal<int> SectionShown { get; } = new();

    private static float NumbersAt => Film ? FilmRowsStart : RowsStart;

    private float RankAt => NumbersAt + _rows.Length * RowStagger + (Film ? FilmRankGap : 0.25f);

    private void BuildFilmShades()
    {
        _shade = UiKit.ScrimSide(Root, left: false, width: 0.62f, alpha: 0f);
        _black = MenuKit.FillImage("Black", Root, Color.Clear);
    }

    private void WaitForFilm()
    {
        if (HoldForCamera) (_t0, _waited) = (Clock.SteadyTime, true);
        else if (_waited) (_t0, _waited) = (Clock.SteadyTime - Beat, false);
    }

    private void TellSections(float since)
    {
        var now = since < 0f ? -1 : since < NumbersAt ? 0 : since < RankAt ? 1 : 2;
        while (_section < now) SectionShown.Raise(++_section);
    }

    /// <summary>In the middle, or to the right of the picture that is still told.</summary>
    private Vector2 PlaceBesideFilm(float shown, float since, float leaving)
    {
        _shade.Color = Color.Black.WithAlpha(Film ? 0.8f * shown : 0f);
        _black.Color = Color.Black.WithAlpha(Film ? leaving : 0f);
        if (Wide)
        {
            PlaceWide(_panel.Height);
            return new Vector2(_wideShift, 0f);
        }

        // Several ranks at once make it as high as the screen.
        _panel.Scale = new Vector2(Math.Min(1f, (Safe.Height - 2f * Edge) / _panel.Height));
        if (!Film) return new Vector2(0f, 26f * shown - 26f);
        var slides = MathF.Pow(1f - Maths.Clamp01(since / SlideTime), 3f);
        return new Vector2(Math.Max(0f, (Root.Width - W) * 0.5f - EdgeRoom) - SlideIn * slides, 0f);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetFilm()
    {
        HoldForCamera.ReleaseAll();
        Film.ReleaseAll();
    }
}
