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
    /// <param name="column">Something else that has its place there already.</param>
    /// <returns>False when there is no room for this layout at all.</returns>
    public static bool TryFit(IReadOnlyList<HudButtonSpec> rows, Vector2 canvas, bool leftHanded, out HudButtonSpec[] fitted, HudBox column = default)
    {
        fitted = [.. rows];
        if (canvas.X <= 0f || canvas.Y <= 0f) return false;
        for (var size = 1f; size > SmallestFit - 0.01f; size -= FitStep)
        {
            for (var i = 0; i < fitted.Length; i++) fitted[i] = rows[i].editable ? rows[i] with { diameter = rows[i].diameter * size } : rows[i];
            if (Fits(fitted)) return true;
            MoveApart(fitted, canvas, leftHanded, column);
            if (Fits(fitted)) return true;
        }

        return false;

        bool Fits(HudButtonSpec[] now) => Check(now, canvas, leftHanded).Count == 0
            && !Array.Exists(now, row => row.editable && Touches(column, Place(row, canvas, leftHanded), row.diameter * 0.5f));
    }

    private static void MoveApart(HudButtonSpec[] rows, Vector2 canvas, bool leftHanded, HudBox column)
    {
        var spots = new Spot[rows.Length];
        for (var i = 0; i < rows.Length; i++)
        {
            var row = rows[i];
            var edge = new Vector2(EdgeMargin + Spare + (row.id == "Gadget" ? WheelReach(row.diameter) : row.diameter * 0.5f));
            spots[i] = new Spot { At = Place(row, canvas, leftHanded), Least = edge, Most = Vector2.Max(edge, canvas - edge), Radius = row.diameter * 0.5f, Stays = !row.editable };
        }

        var crosshair = CrosshairBox(canvas);
        for (var round = 0; round < Rounds; round++)
        {
            for (var i = 0; i < spots.Length; i++)
            {
                if (spots[i].Stays) continue;
                spots[i].At = Off(crosshair, spots[i].At, spots[i].Radius, spots[i].Least, spots[i].Most);
                spots[i].At = Off(column, spots[i].At, spots[i].Radius, spots[i].Least, spots[i].Most);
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

    /// <summary>The nearest place on the screen from which a button doesn't reach into a box.</summary>
    /// <param name="least">The nearest that its middle may come to the lower left corner.</param>
    internal static Vector2 Off(HudBox box, Vector2 at, float radius, Vector2 least, Vector2 most)
    {
        var reach = radius + Spare;
        at = Vector2.Clamp(at, least, most);
        if (!Touches(box, at, reach)) return at;
        var (best, nearest) = (at, float.MaxValue);
        ReadOnlySpan<Vector2> ways = [at with { X = box.x0 - reach }, at with { X = box.x1 + reach }, at with { Y = box.y0 - reach }, at with { Y = box.y1 + reach }];
        foreach (var to in ways)
        {
            var far = Vector2.Distance(to, at);
            if (far < nearest && Vector2.Clamp(to, least, most) == to) (best, nearest) = (to, far);
        }

        return best;
    }
}
