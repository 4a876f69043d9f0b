namespace Quellor;

/// <summary>
/// Where tiles lie on a screen for fingers: PLAY and what goes with it at the right hand, all pages at the left one, small tools along the
/// upper edge, and between them room for the people of the scene. Whatever there are, they leave no hole.
/// </summary>
public static class PhoneHubLayout
{
    public const float Gap = 16f, Margin = 34f, Foot = 44f;

    /// <summary>Of glass, so that a thumb hits one tile and not two.</summary>
    public const float TargetMm = 10.2f;

    /// <summary>Of co-op, the ways on that stand with PLAY; others are tools.</summary>
    public const int MostCoop = 2;

    public const float CardHeight = 224f;

    private const float LeastTarget = 128f, LeastCentre = 250f, LeastRise = 250f, MostRise = 420f, TallestTile = 208f, LeastTileWidth = 220f;

    /// <summary>How many of each there are.</summary>
    /// <param name="Cards">Above PLAY, as wide as it.</param>
    public readonly record struct Wanted(int Cards, int Coop, int Tiles, int Tools, int Rises);

    /// <summary>Canvas units from the lower left corner of what nothing covers.</summary>
    /// <param name="Fits">False where the screen is too small for so many.</param>
    public sealed record Hub(Rect Rank, Rect Play, Rect[] Cards, Rect[] Coop, Rect[] Tiles, Rect[] Tools, Rect[] Rises, bool Fits)
    {
        public IEnumerable<Rect> All => [Rank, Play, .. Cards, .. Coop, .. Tiles, .. Tools, .. Rises];
    }

    /// <param name="mmPerUnit">0 when the screen doesn't tell its size.</param>
    public static float MinTarget(float mmPerUnit) => mmPerUnit > 0f ? Math.Max(LeastTarget, MathF.Ceiling(TargetMm / mmPerUnit)) : LeastTarget;

    public static Hub Build(Vector2 screen, float target, Wanted wanted)
    {
        var (width, height) = (screen.X, screen.Y);
        var tools = new Rect[wanted.Tools];
        for (var i = 0; i < tools.Length; i++) tools[i] = new Rect(width - Margin - (i + 1) * target - i * Gap, height - Margin - target, target, target);
        var toolsFrom = tools.Length > 0 ? tools[^1].X : width;

        // At the right hand, from below.
        var stack = Math.Clamp(0.3f * width, 560f, 660f);
        var play = new Rect(width - Margin - stack, Foot, stack, Math.Max(1.5f * target, 240f));
        var top = play.Top + Gap;
        var coop = Line(wanted.Coop, play.X, top, stack, target);
        if (coop.Length > 0) top += target + Gap;
        var cards = new Rect[wanted.Cards];
        for (var i = 0; i < cards.Length; i++, top += target + Gap) cards[i] = new Rect(play.X, top, stack, target);

        // At the left one, from above. More of them stand in more columns before they get too small.
        var room = height - Margin - CardHeight - Gap - Foot;
        var mostRows = Math.Max(1, (int)((room + Gap) / (target + Gap)));
        var columns = Math.Max(2, (wanted.Tiles + mostRows - 1) / mostRows);
        var most = play.X - LeastCentre - Margin;
        var rank = new Rect(Margin, height - Margin - CardHeight, Math.Min(most, 640f), CardHeight);
        var all = columns == 2 ? rank.Width : Math.Min(most, columns * 330f);
        var rows = (wanted.Tiles + columns - 1) / columns;
        var tall = rows == 0 ? 0f : Math.Min(TallestTile, MathF.Floor((room - (rows - 1) * Gap) / rows));
        var tiles = new List<Rect>(wanted.Tiles);
        for (var row = 0; row < rows; row++)
            tiles.AddRange(Line(wanted.Tiles / rows + (row < wanted.Tiles % rows ? 1 : 0), Margin, rank.Y - (row + 1) * (tall + Gap), all, tall));

        // Beside the rank, or else below the tools.
        var free = toolsFrom - Gap - rank.Right - Gap;
        var beside = free >= LeastRise;
        var risesAt = beside ? new Vector2(rank.Right + Gap, height - Margin - target) : new Vector2(play.X, height - Margin - 2f * target - Gap);
        var rises = Line(wanted.Rises, risesAt.X, risesAt.Y, beside ? Math.Min(free, MostRise) : stack, target);

        var ceiling = wanted.Rises > 0 && !beside ? risesAt.Y : tools.Length > 0 ? height - Margin - target : height;
        var fits = top <= ceiling && (rows == 0 || tall >= target) && toolsFrom >= rank.Right + Gap && all / columns >= Math.Min(LeastTileWidth, target);
        return new Hub(rank, play, cards, coop, [.. tiles], tools, rises, fits);
    }

    /// <summary>Side by side, as wide as there is room.</summary>
    private static Rect[] Line(int count, float x, float y, float width, float height)
    {
        var line = new Rect[count];
        var each = (width - (count - 1) * Gap) / Math.Max(1, count);
        for (var i = 0; i < count; i++) line[i] = new Rect(x + i * (each + Gap), y, each, height);
        return line;
    }
}
