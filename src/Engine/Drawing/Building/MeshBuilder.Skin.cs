namespace Quellor.Engine;

/// <summary>Shapes between round and square: stocks, grips, handles.</summary>
public sealed partial class MeshBuilder
{
    /// <summary>A cross-section of a <see cref="Skin"/>.</summary>
    /// <param name="Right">Half its width, as a direction; <paramref name="Up"/> is half its height.</param>
    /// <param name="Square">0 is an ellipse, 1 nearly a box.</param>
    public readonly record struct Section(Vector3 Center, Vector3 Right, Vector3 Up, float Square = 0f);

    /// <summary>Joins cross-sections into a skin that is smooth all over, with flat ends.</summary>
    public MeshBuilder Skin(ReadOnlySpan<Section> sections, int sides, bool caps = true)
    {
        var rows = sections.Length;
        var places = new Vector3[rows * sides];
        for (var row = 0; row < rows; row++)
            for (var side = 0; side < sides; side++)
            {
                ref readonly var section = ref sections[row];
                var rim = Rim(side * MathF.Tau / sides, section.Square);
                places[row * sides + side] = section.Center + section.Right * rim.X + section.Up * rim.Y;
            }

        var first = _positions.Count;
        var length = 0f;
        for (var row = 0; row < rows; row++)
        {
            if (row > 0) length += Vector3.Distance(sections[row].Center, sections[row - 1].Center);
            var around = 0f;
            for (var side = 0; side <= sides; side++)
            {
                var (here, next, before) = (row * sides + side % sides, row * sides + (side + 1) % sides, row * sides + (side + sides - 1) % sides);
                if (side > 0) around += Vector3.Distance(places[here], places[before]);
                var along = places[Math.Min(row + 1, rows - 1) * sides + side % sides] - places[Math.Max(row - 1, 0) * sides + side % sides];
                var normal = Vector3.Cross(places[next] - places[before], along).Direction();
                if (Vector3.Dot(normal, places[here] - sections[row].Center) < 0f) normal = -normal;
                Add(places[here], normal, new Vector2(length, around));
            }
        }

        for (var row = 0; row < rows - 1; row++) Band(first + row * (sides + 1), first + (row + 1) * (sides + 1), sides);
        if (!caps) return this;
        Lid(places.AsSpan(0, sides), (sections[0].Center - sections[1].Center).Direction());
        Lid(places.AsSpan((rows - 1) * sides), (sections[^1].Center - sections[^2].Center).Direction());
        return this;
    }

    private void Lid(ReadOnlySpan<Vector3> rim, Vector3 normal)
    {
        var first = _positions.Count;
        foreach (var place in rim) Add(place, normal, Project(place, normal));
        for (var side = 1; side < rim.Length - 1; side++) Facing(first, first + side, first + side + 1, normal);
    }

    private static Vector2 Rim(float angle, float square)
    {
        var (y, x) = MathF.SinCos(angle);
        var power = 1f - 0.72f * square;
        return new Vector2(MathF.CopySign(MathF.Pow(MathF.Abs(x), power), x), MathF.CopySign(MathF.Pow(MathF.Abs(y), power), y));
    }
}
