namespace Quellor;

// Makes room. A layout may come from a wider screen, from the other hand or from a player with other ideas, and yet every button must be reached.
public static partial class TouchHudLayout
{
    private const int Rounds = 120;
    private const float SmallestFit = 0.7f, FitStep = 0.05f;

    /// <summary>A little more than what <see cref="Check(IReadOnlyList{HudButtonSpec}, Vector2, bool)"/> asks for.</summary>
    private const float Spare = 0.5f;

    private struct Spot
    {
        public Vector2 At, Least, Most;
        public float Radius;
        public bool Stays;
    }

    /// <summary>
    /// Moves buttons apart, off the edges and out of the crosshair's way, by as little as possible. Where that isn't enough, all that the player may
    /// move become smaller. What fits already stays as it is.
    /// </summary>
    /// <returns>False when there is no room for this layout at all.</returns>
    public static bool TryFit(IReadOnlyList<HudButtonSpec> rows, Vector2 canvas, bool leftHanded, out HudButtonSpec[] fitted)
    {
        fitted = [.. rows];
        if (canvas.X <= 0f || canvas.Y <= 0f) return false;
        for (var size = 1f; size > SmallestFit - 0.01f; size -= FitStep)
        {
            for (var i = 0; i < fitted.Length; i++) fitted[i] = rows[i].editable ? rows[i] with { diameter = rows[i].diameter * size } : rows[i];
            if (Check(fitted, canvas, leftHanded).Count == 0) return true;
            MoveApart(fitted, canvas, leftHanded);
            if (Check(fitted, canvas, leftHanded).Count == 0) return true;
        }

        return false;
    }

    private static void MoveApart(HudButtonSpec[] rows, Vector2 canvas, bool leftHanded)
    {
        var spots = new Spot[rows.Length];
        for (var i = 0; i < rows.Length; i++)
        {
            var row = rows[i];
            var edge = new Vector2(EdgeMargin + Spare + (row.id == "Gadget" ? WheelReach(row.diameter) : row.diameter * 0.5f));
            spots[i] = new Spot { At = Place(row, canvas, leftHanded), Least = edge, Most = Vector2.Max(edge, canvas - edge), Radius = row.diameter * 0.5f, Stays = !row.editable };
        }

        var (crosshair, radar) = (CrosshairBox(canvas), RadarBox(canvas));
        for (var round = 0; round < Rounds; round++)
        {
            for (var i = 0; i < spots.Length; i++)
            {
                if (spots[i].Stays) continue;
                LeaveBox(ref spots[i], crosshair);
                LeaveBox(ref spots[i], radar);
                for (var j = 0; j < spots.Length; j++)
                    if (j != i) Part(ref spots[i], ref spots[j]);
            }
        }

        for (var i = 0; i < rows.Length; i++)
            if (!spots[i].Stays) rows[i] = PlacedAt(rows[i], spots[i].At, canvas, leftHanded);
    }

    private static void Part(ref Spot a, ref Spot b)
    {
        var way = b.At - a.At;
        var (distance, wanted) = (way.Length(), a.Radius + b.Radius + MinGap + Spare);
        if (distance >= wanted) return;
        var push = (distance < 0.01f ? Vector2.UnitX : way / distance) * (wanted - distance);
        if (!b.Stays) b.At = Vector2.Clamp(b.At + push * 0.5f, b.Least, b.Most);
        a.At = Vector2.Clamp(a.At - push * (b.Stays ? 1f : 0.5f), a.Least, a.Most);
    }

    /// <summary>On the shortest way that ends within the screen.</summary>
    private static void LeaveBox(ref Spot spot, HudBox box)
    {
        var reach = spot.Radius + Spare;
        spot.At = Vector2.Clamp(spot.At, spot.Least, spot.Most);
        if (!Touches(box, spot.At, reach)) return;
        var (best, least) = (spot.At, float.MaxValue);
        ReadOnlySpan<Vector2> ways = [spot.At with { X = box.x0 - reach }, spot.At with { X = box.x1 + reach }, spot.At with { Y = box.y0 - reach }, spot.At with { Y = box.y1 + reach }];
        foreach (var to in ways)
        {
            var far = Vector2.Distance(to, spot.At);
            if (far < least && Vector2.Clamp(to, spot.Least, spot.Most) == to) (best, least) = (to, far);
        }

        spot.At = best;
    }
}
