namespace Quellor;

// Boxes that keep out of each other's way.
public static partial class HudRules
{
    /// <summary>Moves it into the bounds. What is too large ends at their left and lower edges.</summary>
    public static HudBox Clamp(HudBox b, HudBox bounds)
    {
        var dx = b.x0 < bounds.x0 ? bounds.x0 - b.x0 : b.x1 > bounds.x1 ? Math.Max(bounds.x1 - b.x1, bounds.x0 - b.x0) : 0f;
        var dy = b.y0 < bounds.y0 ? bounds.y0 - b.y0 : b.y1 > bounds.y1 ? Math.Max(bounds.y1 - b.y1, bounds.y0 - b.y0) : 0f;
        return b.Moved(dx, dy);
    }

    public static bool AnyOverlap(HudBox b, IReadOnlyList<HudBox> keepOut, float gap)
    {
        for (var i = 0; i < keepOut.Count; i++)
            if (b.Overlaps(keepOut[i], gap)) return true;
        return false;
    }

    /// <summary>The nearest place within the bounds that is clear of all others; where there is none, it stays.</summary>
    public static HudBox Nudge(HudBox b, IReadOnlyList<HudBox> keepOut, HudBox bounds, float gap)
    {
        b = Clamp(b, bounds);
        if (!AnyOverlap(b, keepOut, gap)) return b;
        var across = new List<float> { 0f, bounds.x0 - b.x0, bounds.x1 - b.x1 };
        var up = new List<float> { 0f, bounds.y0 - b.y0, bounds.y1 - b.y1 };
        foreach (var k in keepOut)
        {
            across.AddRange([k.x0 - gap - b.x1, k.x1 + gap - b.x0]);
            up.AddRange([k.y1 + gap - b.y0, k.y0 - gap - b.y1]);
        }

        var (best, least) = (b, float.MaxValue);
        foreach (var dx in across)
            foreach (var dy in up)
            {
                var cost = Math.Abs(dx) + Math.Abs(dy);
                if (cost >= least || b.Moved(dx, dy) is var moved && (!moved.Inside(bounds) || AnyOverlap(moved, keepOut, gap))) continue;
                (best, least) = (moved, cost);
            }

        return best;
    }
}
