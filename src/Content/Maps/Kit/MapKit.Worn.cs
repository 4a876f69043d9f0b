namespace Quellor.Content;

/// <summary>Floors show where people walk, wheels roll and things are dragged.</summary>
internal sealed partial class MapKit
{
    /// <summary>On a band from -1 to 1: closed in the middle, thinner towards its sides and ends.</summary>
    private static readonly SurfaceEffect Tread = new("tread", """
        vec2 open = 1.0 - smoothstep(vec2(0.3, 0.6), vec2(1.0), abs(uv));
        float lump = noise(at.xz * 1.7) * 0.55 + noise(at.xz * 6.1) * 0.3 + noise(at.xz * 23.0) * 0.15, cover = open.x * open.y;
        s.alpha *= smoothstep(0.25, 0.95, cover + (lump - 0.5) * 0.9) * smoothstep(0.0, 0.3, cover);
        #ifndef FAST
        // Crumbs that one sees from close by; from afar they would only flicker.
        float near = 1.0 - smoothstep(3.0, 14.0, distance(eye.xyz, at)), crumbs = noise(at.xz * 41.0) * 0.6 + noise(mat2(78.0, 58.0, -58.0, 78.0) * at.xz) * 0.4;
        s.color *= 1.0 + near * 0.55 * (crumbs - 0.5);
        s.alpha *= 1.0 - near * 0.35 * smoothstep(0.4, 0.8, crumbs);
        #endif
        """);

    private readonly Dictionary<Color, Material> _worn = [];

    /// <summary>Bands of dirt or dust.</summary>
    /// <param name="tone">Its opacity is that of their middle.</param>
    public void Worn(Color tone, float y, params ReadOnlySpan<(Vector2 From, Vector2 To, float Wide)> ways)
    {
        if (!_worn.TryGetValue(tone, out var look)) _worn[tone] = look = new Material("Worn") { Color = tone, Smoothness = 0.06f, Blend = Blend.Alpha, Effect = Tread, Queue = -5 };
        List<Vector3> places = [];
        List<Vector2> coordinates = [];
        List<int> corners = [];
        foreach (var (from, to, wide) in ways)
        {
            var (middle, along) = ((from + to) * 0.5f, (to - from) * 0.5f);
            var way = Vector2.Normalize(along);
            along += way * wide * 0.4f;
            var aside = new Vector2(way.Y, -way.X) * wide * 0.5f;
            var first = places.Count;
            foreach (var (u, v) in (ReadOnlySpan<(float, float)>)[(-1f, -1f), (-1f, 1f), (1f, 1f), (1f, -1f)])
            {
                var at = middle + aside * u + along * v;
                places.Add(new Vector3(at.X, y + 0.01f, at.Y));
                coordinates.Add(new Vector2(u, v));
            }

            corners.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }

        Backdrop("Worn", new Mesh { Name = "Worn", Positions = [.. places], Normals = [.. places.Select(_ => Vector3.UnitY)], Coordinates = [.. coordinates], Indices = [.. corners] }.Changed(), look);
    }
}
