/*
 * Draws the layer of text and patterns over the opening film and keeps it up to date. The
 * constructor builds the widgets once and leaves them invisible; Setup then composes the lines for
 * this match; Paint, given the film's time and camera, shows the layer, rewrites the numbers,
 * types the lines and ends with the tear and the marks on people. Film time drives typing, tearing
 * and fading, while the unscaled clock drives the scan lines, the flicker and the cursor. Hide
 * lasts until the next Paint, which sets the strength anew.
 */
using System.Globalization;

namespace Quellor;

/// <summary>The opening film's picture comes from above: lines, a grid, numbers that flicker, and two lines typed letter by letter.</summary>
internal sealed partial class IntroFeed
{
    private const float LettersPerSecond = 34f, WordsFrom = 0.15f, SquadFrom = 0.85f;

    private static readonly Color Feed = new(0.9f, 0.96f, 0.93f, 0.92f), FeedDim = Feed.WithAlpha(0.5f);
    private static readonly Color Live = new(1f, 0.3f, 0.25f, 0.95f);

    private readonly CanvasGroup _group;
    private readonly UiRawImage _scan, _grid;
    private readonly UiImage _tear;
    private readonly LocText _rec, _coords, _gridRef, _alt, _zoom, _mapText, _squadText, _skip;
    private string _mapLine = "", _squadLine = "";
    private Vector2 _origin;

    public IntroFeed(UiRect over)
    {
        var root = UiKit.Stretch("IntroFeed", over);
        root.Transform.SiblingIndex = 0;
        _group = root.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer) = (0f, false);
        (_scan, _grid) = (Pattern("Scan", RadarBaker.Scanlines, Color.Black.WithAlpha(0.26f)), Pattern("Grid", GridPicture(), new Color(0.85f, 1f, 0.95f, 0.07f)));
        _marks = UiKit.Stretch("Marks", root);
        var middle = new Vector2(0.5f);
        _tear = UiKit.Image("Tear", root, middle, middle, Vector2.Zero, new(8_000f, 7f), Color.Clear, UiKit.White);
        var safe = MenuKit.Safe(root);
        Brackets(UiKit.Stretch("Frame", safe).Stretch(56f, 56f, 56f, 56f), 90f, FeedDim);
        foreach (var (side, size) in ((Vector2, Vector2)[])[(new(0f, 0.5f), new(26f, 2f)), (new(1f, 0.5f), new(26f, 2f)), (new(0.5f, 1f), new(2f, 26f)), (new(0.5f, 0f), new(2f, 26f))])
            UiKit.Image("Reticle", root, middle, middle, (side - middle) * 94f, size, FeedDim, UiKit.White);

        Vector2 topLeft = new(0f, 1f), topRight = Vector2.One, lowLeft = Vector2.Zero, lowRight = new(1f, 0f);
        Words("Header", topLeft, new(92f, -84f), 26, Feed).Text = "ORBITAL FEED 04  //  LIVE";
        _rec       = Words("Rec",     topLeft,  new(92f, -118f),  20, Live);
        _coords    = Words("Coords",  topLeft,  new(92f, -146f),  20, FeedDim);
        _gridRef   = Words("GridRef", topLeft,  new(92f, -172f),  20, FeedDim);
        _alt       = Words("Alt",     topRight, new(-92f, -84f),  30, Feed);
        _zoom      = Words("Zoom",    topRight, new(-92f, -124f), 22, FeedDim);
        _mapText   = Words("Line1",   lowLeft,  new(92f, 128f),   34, Feed);
        _squadText = Words("Line2",   lowLeft,  new(92f, 92f),    22, FeedDim);
        _skip      = Words("Skip",    lowRight, new(-92f, 92f),   20, Feed);
        // Put together from pieces that are in the player's language already.
        _rec.Raw = _coords.Raw = _gridRef.Raw = _alt.Raw = _zoom.Raw = _mapText.Raw = _squadText.Raw = true;
        _lock = UiKit.Text("LockText", root, middle, middle, Vector2.Zero, new(400f, 28f), 22, TextAlign.Center, Lock, bold: true);
        (_lock.Text, _lock.Enabled) = ("TARGET LOCKED", false);
        UiTheme.Apply(root, hud: true);

        UiRawImage Pattern(string name, Texture picture, Color color)
        {
            var image = UiKit.Stretch(name, root).Object.Add<UiRawImage>();
            (image.Texture, image.Color, image.IsTarget) = (picture, color, false);
            return image;
        }

        LocText Words(string name, Vector2 corner, Vector2 at, int size, Color color)
        {
            // Each text hangs from its own corner and is aligned to it, so it grows inwards; of
            // the four corners only the lower right reaches the last case.
            var align = (corner.X, corner.Y) switch { (0f, 1f) => TextAlign.TopLeft, (1f, 1f) => TextAlign.TopRight, (0f, 0f) => TextAlign.BottomLeft, _ => TextAlign.BottomRight };
            return UiKit.Text(name, safe, corner, corner, at, new(900f, size + 12f), size, align, color, bold: true);
        }
    }

    public void Setup(string map, string location, DateTime now, int players, string skipHint)
    {
        // The colon in a time format stands for the culture's own separator, and the invariant
        // culture keeps it a colon. Both lines are translated here, so a later change of language
        // reaches them only through another Setup.
        _mapLine = string.Create(CultureInfo.InvariantCulture, $"{map.ToUpperInvariant()}  //  {Loc.T(location)}  //  {now:HH:mm} {Loc.T("LOCAL")}");
        _squadLine = $"{Loc.T("SECTOR LOCKED")}  //  {Loc.T("OPERATORS")} {Numbers.Of(players)}  //  {Loc.T("HOSTILES MASSING")}";
        _skip.Text = skipHint;
        // Each map lies somewhere, always in the same place.
        var place = StableHash.Of(map) & int.MaxValue;
        // The mask above keeps the hash, and so the remainders, from being negative. A place of
        // 1,234,567 leaves 967 and 514, hence 9.67 + 18 = 27.67 and 5.14 + 12 = 17.14 degrees.
        _origin = new Vector2(place % 2_400 / 100f + 18f, place / 2_400 % 4_800 / 100f + 12f);
    }

    public void Hide() => _group.Alpha = 0f;

    /// <param name="time">Of the film.</param>
    /// <param name="people">The player first.</param>
    public void Paint(float time, Camera view, float mapRadius, List<IntroMark> people)
    {
        _group.Alpha = 1f - Maths.Rise(MatchIntro.DiveStart, MatchIntro.DiveStart + 0.25f, time);
        if (_group.Alpha <= 0.002f) return;
        var now = Clock.UnscaledTime;
        _scan.Window = new Rect(0f, Maths.Repeat(0.7f * now, 1f), 1f, RadarBaker.ScreenRepeats);
        // One cell is 153.6 units wide and high, about 7 to the height and 12.5 to the width at
        // 16:9; the aspect keeps them square.
        _grid.Window = new Rect(0f, 0f, view.Aspect * 1080f / 153.6f, 1080f / 153.6f);
        var at = view.Transform.Position;
        var flicker = MathF.Floor(20f * now);
        _rec.Text = (Maths.Repeat(now, 1f) < 0.6f ? "● REC   " : "      ") + Frames(time);
        // Metres become degrees, 111,000 and 91,000 to one. The two flicker values differ so that
        // the last digits don't change in step.
        _coords.Text = $"{Loc.T("SECTOR POS")}  X {Degrees(at.Z / 111_000f + _origin.X, flicker + 1f)}   Y {Degrees(at.X / 91_000f + _origin.Y, flicker + 7f)}";
        _gridRef.Text = string.Create(CultureInfo.InvariantCulture, $"GRID K7 QV {Reference(at.X + 41_273f):00000} {Reference(at.Z + 59_012f):00000}");
        // Height above the player, who is first in the list; with an empty list, above zero.
        _alt.Text = string.Create(CultureInfo.InvariantCulture, $"ALT {Math.Max(0, Maths.RoundToInt(at.Y - (people.Count > 0 ? people[0].World.Y : 0f))):0000} m");
        var (stage, part) = MatchIntro.Stage(time);
        _zoom.Text = $"{Loc.T("ZOOM")} x{Numbers.Of(MatchIntro.ZoomFactor(time, mapRadius))}{(stage > 0 && part < 1f ? "  ▲" : "")}";
        var typed = Typed(_mapLine, time - WordsFrom, LettersPerSecond);
        _mapText.Text = typed.Length < _mapLine.Length && Maths.Repeat(now, 0.3f) < 0.15f ? typed + "_" : typed;
        _squadText.Text = Typed(_squadLine, time - SquadFrom, LettersPerSecond + 6f);
        Tear(time);
        PaintMarks(time, view, people);
    }

    /// <summary>Each jump tears the picture for a moment.</summary>
    private void Tear(float time)
    {
        _tear.Color = Color.Clear;
        foreach (var punch in MatchIntro.Punches)
        {
            // A jump counts for its first 0.1 seconds: halfway through, the stripe has risen 45
            // units and its strength has fallen from 0.5 to 0.25. If two overlap, the later in the
            // list wins.
            if (time - punch is not (>= 0f and < 0.1f and var since)) continue;
            _tear.Rect.Position = new Vector2(0f, 900f * since + 300f * MathF.Sin(37f * punch));
            _tear.Color = Color.White.WithAlpha(0.5f * (1f - since / 0.1f));
        }
    }

    /// <summary>
    /// Half a second at 34 letters a second shows 17. Before the start the time is negative and the
    /// clamp gives an empty text; past the end it stays at the full line.
    /// </summary>
    private static string Typed(string line, float time, float rate) => line[..Math.Clamp((int)(time * rate), 0, line.Length)];

    /// <summary>
    /// The pattern matches any number and only gives it a name, so the empty text is never
    /// returned. 2.5 seconds are 75 frames and read 00:02:15.
    /// </summary>
    private static string Frames(float time) => (int)(30f * time) is var frames ? string.Create(CultureInfo.InvariantCulture, $"00:{frames / 30:00}:{frames % 30:00}") : "";

    /// <summary>
    /// Rounded before it is wrapped, so 99,999.6 becomes 0 and doesn't need a sixth digit.
    /// </summary>
    private static int Reference(float metres) => (int)Maths.Repeat(Maths.Round(metres), 100_000f);

    /// <summary>
    /// 27.67 reads 27.40.20 and one more digit: whole degrees, then 0.67 * 60 minutes, then a digit
    /// made from the flicker alone.
    /// </summary>
    private static string Degrees(float value, float flicker) =>
        string.Create(CultureInfo.InvariantCulture, $"{MathF.Floor(value):00}.{(value - MathF.Floor(value)) * 60f:00.00}{Maths.RoundToInt(Math.Abs(MathF.Sin(1.7f * flicker)) * 4.5f)}");

    /// <summary>Thin lines with marks on their quarters.</summary>
    private static Texture GridPicture()
    {
        const int side = 96;
        var dots = new uint[side * side];
        for (var y = 0; y < side; y++)
            for (var x = 0; x < side; x++)
            {
                // Column 0 and row 0 make the lines once the tile repeats; the fainter marks stand
                // at 24, 48 and 72 and reach two dots beyond the line.
                var alpha = x == 0 || y == 0 ? 255u : (x < 3 && y % 24 == 0) || (y < 3 && x % 24 == 0) ? 160u : 0u;
                dots[y * side + x] = alpha << 24 | 0xFFFFFF;
            }

        return new Texture(side, side, dots, "CineGrid");
    }
}
