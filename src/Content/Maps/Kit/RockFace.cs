namespace Quellor.Content;

/// <summary>
/// Rock as it stands where people have dug: beds one above the other, each broken back a little behind the one below, and a ragged rim.
/// </summary>
/// <param name="faces">Compass letter of the side that one looks at.</param>
/// <param name="carries">Level ground begins at its upper edge.</param>
internal sealed class RockFace(MeshBuilder shape, char faces, (float From, float To) x, (float From, float To) z, Storey y, bool carries, Gap[] gaps)
{
    /// <summary>A little over its edge, where its neighbour's facets are of another size: nobody sees through.</summary>
    private const float Lap = 0.05f;

    private const float Ledge = 0.5f, MostOut = 0.34f;

    private static readonly Color Turf = new(0.9f, 0.87f, 0.78f);

    private readonly bool _alongX = faces is 'N' or 'S';
    private readonly (float From, float To) _run = faces is 'N' or 'S' ? x : z;
    private readonly float _front = faces switch { 'N' => z.To, 'S' => z.From, 'E' => x.To, _ => x.From };
    private readonly Vector3 _outwards = MapKit.Compass(faces);

    /// <summary>Where the rock bends, and how many ledges lie below.</summary>
    private readonly (float Up, int Bed)[] _rows = [.. Beds(y, carries)];

    private static IEnumerable<(float Up, int Bed)> Beds(Storey y, bool carries)
    {
        float thick = Math.Clamp(y.Height / 5f, 1.1f, 2.7f), last = y.Top - (carries ? 0.8f : 1.7f);
        var bed = 0;
        for (var up = y.Floor + thick * 0.8f; up < last; up += thick * (0.7f + 0.6f * Noise.At(up * 1.3f, 4.7f)))
        {
            yield return (up, bed);
            yield return (up + Ledge, ++bed);
        }

        if (!carries) yield return (y.Top - 1.05f, bed);
    }

    /// <summary>A part without gaps.</summary>
    public void Build((float From, float To) part, Storey heights)
    {
        // High faces are mostly seen from afar.
        var wide = y.Height > 7f ? 1.75f : 1.2f;
        List<float> columns = [part.From - Lap];
        for (var on = _run.From + wide; on < part.To - 0.3f; on += wide)
            if (on > part.From + 0.3f) columns.Add(on);
        columns.Add(part.To + Lap);
        var isTop = heights.Top > y.Top - 0.01f;
        (float Up, int Bed)[] rows =
        [
            (heights.Floor, BedAt(heights.Floor)), .. _rows.Where(row => row.Up > heights.Floor + 0.05f && row.Up < heights.Top - 0.05f), (isTop ? y.Top : heights.Top + Lap, BedAt(heights.Top)),
        ];
        for (var i = 1; i < columns.Count; i++)
        {
            float left = columns[i - 1], right = columns[i];
            shape.Paint = Color.White;
            for (var k = 1; k < rows.Length; k++) Field(At(left, rows[k - 1]), At(right, rows[k - 1]), At(right, rows[k]), At(left, rows[k]), _outwards);
            if (isTop) Rim(At(left, rows[^1]), At(right, rows[^1]));
        }
    }

    /// <summary>Where a point lies on the picture of the rock. It runs on over ledges and around corners, and none of it is drawn out.</summary>
    public Vector2 Lay(Vector3 at) => new((_alongX ? at.X : at.Z) + _front, at.Y - Vector3.Dot(at, _outwards));

    /// <summary>The colour of what lies over the rock. It fades in towards the rim: an edge would cut through the blocks of the rock's picture.</summary>
    public Color Tint(Vector3 at) => carries ? Color.White : Color.Lerp(Color.White, Turf, Maths.SmoothStep(0f, 1f, (at.Y - y.Top + 1.2f) / 0.8f));

    private int BedAt(float up) => Array.FindLast(_rows, row => row.Up <= up + 0.01f).Bed;

    /// <summary>Its upper side meets the ground that it carries, or runs back, so that nobody sees an edge of paper.</summary>
    private void Rim(Vector3 a, Vector3 b)
    {
        if (carries)
        {
            shape.Paint = Turf;
            Field(a, b, Edge(b), Edge(a), Vector3.UnitY);
            return;
        }

        Vector3 back = Vector3.UnitY * 1.6f - _outwards * 7f, c = a + back * 0.15f + Vector3.UnitY * 0.16f, d = b + back * 0.15f + Vector3.UnitY * 0.16f;
        Field(a, b, d, c, Vector3.UnitY);
        Field(c, d, b + back, a + back, Vector3.UnitY);

        Vector3 Edge(Vector3 at) => World(_alongX ? at.X : at.Z, y.Top - 0.004f, 0f);
    }

    private void Field(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 towards)
    {
        Face(a, b, c);
        Face(a, c, d);

        void Face(Vector3 p, Vector3 q, Vector3 r)
        {
            var normal = Vector3.Cross(q - p, r - p).Direction();
            shape.Triangle(p, q, r, Vector3.Dot(normal, towards) < 0f ? -normal : normal);
        }
    }

    private Vector3 World(float on, float up, float @out) => (_alongX ? new Vector3(on, up, _front) : new Vector3(_front, up, on)) + _outwards * @out;

    private Vector3 At(float on, (float Up, int Bed) row)
    {
        var (up, bed) = row;
        var (calm, free) = Room(on, up);
        // It stands plain and upright at its ends, where it meets another face.
        var end = Math.Min(on - _run.From, _run.To - on);
        calm *= Maths.Clamp01(end);
        var @out = 0.03f + calm * 0.3f * Noise.At(on * 0.45f + bed * 0.8f, bed * 0.5f + up * 0.15f);
        // Where people stand there are only narrow ledges: wide ones would be covered with flat snow or dust at the height of their eyes.
        if (!carries)
            for (var below = 1; below < bed; below++) @out -= free * Maths.Clamp01(end / 4f) * Math.Min(0.3f * below, 0.9f) * Math.Max(0f, Noise.At(on * 0.31f + below * 5.3f, below * 2.9f + 0.4f) - 0.36f);
        if (up > y.Top - 0.01f)
        {
            var broken = Noise.At(on * 0.8f + 3f, y.Top) * Maths.Clamp01(end);
            @out = carries ? 0.03f + 0.31f * MathF.Sqrt(broken) : @out - 0.5f * broken;
            up -= carries ? 0.02f + 0.55f * @out : 0.3f * broken;
        }
        else if (up > y.Floor + 0.01f)
        {
            up += 0.6f * calm * (Noise.At(on * 0.55f + 13f, row.Up * 0.4f) - 0.5f);
        }

        return World(on + (up < y.Top - 1f ? 0.9f * calm * (Noise.At(on * 0.9f + 3f, up * 0.6f) - 0.5f) : 0f), up, Math.Clamp(@out, -3f, MostOut));
    }

    /// <summary>How far from gaps it is, and from the rooms behind them, which the rock must be thick enough to hide.</summary>
    private (float Calm, float Free) Room(float on, float up)
    {
        const float RoomHalf = 6.2f, RoomTop = 4.6f, SignRoom = 2f;
        float calm = 1f, free = 1f;
        foreach (var gap in gaps)
        {
            float aside = Math.Max(gap.From - on, on - gap.To), above = up - SignRoom - (gap.Y?.Top ?? float.MaxValue);
            calm = Math.Min(calm, Maths.Clamp01(Math.Max(aside, above) / 1.6f));
            free = Math.Min(free, Maths.Clamp01(Math.Max(MathF.Abs(on - (gap.From + gap.To) * 0.5f) - RoomHalf, up - (gap.Y?.Floor ?? y.Floor) - RoomTop) / 2f));
        }

        return (calm, free);
    }
}
