/*
 * Draws one bar per gun statistic and marks how a second gun differs from the first. Create makes
 * the rows without a size, LayOut gives them their places, and Show fills them by way of Paint.
 * LayOut has to come before Show, because Paint measures the track; after a new layout, Show has
 * to run again to rescale the bars.
 */
namespace Quellor;

/// <summary>The numbers of a gun as bars, and what a purchase would make of each.</summary>
public sealed class GunCard : Component
{
    private const float ColumnGap = 28f, BarHeight = 6f;

    /// <summary>In sizes of its letters.</summary>
    private const float NameWidth = 10f, ValueWidth = 5f, RowHeight = 1.6f;

    /// <summary>Of a bar; what is less looks equal.</summary>
    private const float LeastChange = 0.004f;

    private static readonly Color NameInk = new(0.93f, 0.92f, 0.86f, 0.9f), White = new(0.94f, 0.93f, 0.9f);
    private static readonly Color Track = Color.White.WithAlpha(0.16f), Fill = new(1f, 0.72f, 0.25f, 0.95f);
    private static readonly Color Better = new(0.46f, 0.9f, 0.5f), Worse = new(0.97f, 0.36f, 0.33f);
    private static readonly Vector2 Corner = Vector2.Zero, Left = new(0f, 0.5f), Right = new(1f, 0.5f);

    /// <summary>
    /// In the order of GunStats, whose index also picks the name and the value.
    /// </summary>
    private readonly Stat[] _stats = new Stat[GunStats.Count];

    private readonly record struct Stat(UiRect Row, LocText Name, UiRect Track, UiImage Fill, UiImage Gain, UiImage Loss, UiImage Tick, LocText Value);

    public static GunCard Create(UiRect parent)
    {
        var place = UiKit.Rect("Stats", parent, Corner, Corner, Vector2.Zero, Vector2.Zero);
        var card = place.Object.Add<GunCard>();
        for (var i = 0; i < GunStats.Count; i++)
        {
            var row = UiKit.Rect($"Stat{i}", place, Vector2.UnitY, Vector2.UnitY, Vector2.Zero, Vector2.Zero);
            var name = UiKit.Text("Name", row, Left, Left, Vector2.Zero, Vector2.Zero, 17, TextAlign.Left, NameInk);
            name.Text = GunStats.Names[i];
            var track = UiKit.Image("Track", row, Left, Left, Vector2.Zero, Vector2.Zero, Track, UiKit.White).Rect;
            card._stats[i] = new Stat(
                row, name, track, Part("F", Fill), Part("G", Better), Part("X", Worse),
                UiKit.Image("Tick", track, Left, new(0.5f), Vector2.Zero, new(3f, 14f), White, UiKit.White),
                UiKit.Text("Value", row, Right, Right, Vector2.Zero, Vector2.Zero, 17, TextAlign.Right, White, bold: true));

            // The three bars share the left end of the track; Paint sets where each begins and how
            // long it is.
            UiImage Part(string part, Color color) => UiKit.Image(part, track, Left, Left, Vector2.Zero, new(0f, BarHeight), color, UiKit.White);
        }

        return card;
    }

    /// <summary>Returns its height.</summary>
    /// <param name="at">Of its lower left corner, from that of the parent.</param>
    public float LayOut(Vector2 at, float width, int columns, int fontSize)
    {
        // Whole division, so columns has to divide GunStats.Count evenly: a remainder would land
        // in a further column beyond width. A width of 800 in two columns gives (800 - 28) / 2 =
        // 386 each.
        var (lines, column) = (GunStats.Count / columns, (width - ColumnGap * (columns - 1)) / columns);
        var (row, name, value) = (fontSize * RowHeight, fontSize * NameWidth, fontSize * ValueWidth);
        Object.Get<UiRect>()!.Place(Corner, Corner, at, new Vector2(width, lines * row));
        for (var i = 0; i < _stats.Length; i++)
        {
            var stat = _stats[i];
            // Fills a column downwards before the next begins. With four lines, index 5 goes to
            // the second column, second line.
            stat.Row.Place(Vector2.UnitY, Vector2.UnitY, new Vector2(i / lines * (column + ColumnGap), i % lines * -row), new Vector2(column, row));
            stat.Track.Place(Left, Left, new Vector2(name, 0f), new Vector2(column - name - value - 12f, BarHeight));
            (stat.Name.FontSize, stat.Name.Rect.SizeDelta) = (fontSize, new Vector2(name - 8f, row));
            (stat.Value.FontSize, stat.Value.Rect.SizeDelta) = (fontSize, new Vector2(value, row));
        }

        return lines * row;
    }

    /// <summary>
    /// The text shown is that of after. The same gun given twice shows its plain numbers, with
    /// neither gain nor loss.
    /// </summary>
    public void Show(WeaponInstance before, WeaponInstance after)
    {
        for (var i = 0; i < _stats.Length; i++) Paint(_stats[i], GunStats.Of(before, i).Bar, GunStats.Of(after, i));
    }

    private static void Paint(in Stat stat, float before, (float Bar, string Text) after)
    {
        var length = stat.Track.Width;
        // The fill ends at the lower of the two values and the difference follows it. On a track
        // of 200, going from 0.5 to 0.7 fills 100, then adds a gain of 40, with the tick at 140;
        // the reverse shows a loss over the same stretch and the tick at 100.
        var low = Math.Min(before, after.Bar) * length;
        var change = after.Bar - before;
        (stat.Gain.Enabled, stat.Loss.Enabled) = (change > LeastChange, change < -LeastChange);
        stat.Fill.Rect.SizeDelta = new Vector2(low, BarHeight);
        stat.Gain.Rect.Position = stat.Loss.Rect.Position = new Vector2(low, 0f);
        // At least 3 long, so that a change just over LeastChange can still be seen.
        stat.Gain.Rect.SizeDelta = stat.Loss.Rect.SizeDelta = new Vector2(Math.Max(3f, Math.Abs(change) * length), BarHeight);
        // Keeps the tick, 3 wide, inside the track at both ends. Math.Clamp throws if the track is
        // shorter than 3, as it is before LayOut.
        stat.Tick.Rect.Position = new Vector2(Math.Clamp(after.Bar * length, 1.5f, length - 1.5f), 0f);
        (stat.Value.Text, stat.Value.Color) = (after.Text, stat.Gain.Enabled ? Better : stat.Loss.Enabled ? Worse : White);
    }
}
