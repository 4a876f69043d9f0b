namespace Quellor.Content;

/// <summary>Lines that hold together however far away they are: cables, fence wire, aerials.</summary>
internal static class Wire
{
    /// <summary>Its renderer says in metres how wide the wire is: <c>new MaterialOverride(Own: width)</c>.</summary>
    public static Material Look { get; } = new("Wire") { Blend = Blend.Alpha, Effect = SurfaceEffects.Wire };

    private static readonly Color Steel = Color.Hex("#25282a");

    /// <summary>Wires between two points each, and how many metres their middle hangs below the straight line.</summary>
    public static Mesh Mesh(string name, params ReadOnlySpan<(Vector3 From, Vector3 To, float Sag)> runs)
    {
        const float Step = 6f;
        List<Vector3> places = [], ways = [];
        List<int> corners = [];
        foreach (var (from, to, sag) in runs)
        {
            var count = Math.Max(sag != 0f ? 10 : 1, (int)MathF.Ceiling(Vector3.Distance(from, to) / Step));
            for (var i = 0; i <= count; i++)
            {
                var (here, way) = (At((float)i / count), (At((i + 1f) / count) - At((i - 1f) / count)).Direction());
                if (i > 0) corners.AddRange([places.Count - 2, places.Count - 1, places.Count + 1, places.Count - 2, places.Count + 1, places.Count]);
                places.AddRange([here, here]);
                ways.AddRange([-way, way]);
            }

            Vector3 At(float part) => Vector3.Lerp(from, to, part) - Vector3.UnitY * (sag * 4f * part * (1f - part));
        }

        return new Mesh { Name = name, Positions = [.. places], Normals = [.. ways], Colors = [.. Enumerable.Repeat(Steel.ToBytes(), places.Count)], Indices = [.. corners] }.Changed();
    }
}
