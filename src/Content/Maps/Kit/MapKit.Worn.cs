namespace Quellor.Content;

/// <summary>Floors show where people walk, wheels roll and things are dragged.</summary>
internal sealed partial class MapKit
{
    private static readonly SurfaceEffect Tread = new("tread", """
        float lump = noise(at.xz * 1.7) * 0.55 + noise(at.xz * 6.1) * 0.3 + noise(at.xz * 23.0) * 0.15;
        s.alpha *= smoothstep(0.25, 0.95, paint.a + (lump - 0.5) * 0.9) * smoothstep(0.0, 0.3, paint.a);
        """);

    /// <summary>From one side or end to the other, and how closely the dirt lies there.</summary>
    private static readonly (float Share, float Cover)[] Across = [(0f, 0f), (0.32f, 1f), (0.68f, 1f), (1f, 0f)];

    private readonly Dictionary<Color, Material> _worn = [];

    /// <summary>Bands of dirt or dust that thin out towards their sides and ends.</summary>
    /// <param name="tone">Its opacity is that of their middle.</param>
    public void Worn(Color tone, float y, params ReadOnlySpan<(Vector2 From, Vector2 To, float Wide)> ways)
    {
        if (!_worn.TryGetValue(tone, out var look)) _worn[tone] = look = new Material("Worn") { Color = tone, Smoothness = 0.06f, Blend = Blend.Alpha, Effect = Tread, Queue = -5 };
        var side = Across.Length;
        List<Vector3> places = [];
        List<uint> colors = [];
        List<int> corners = [];
        foreach (var (from, to, wide) in ways)
        {
            var along = Vector2.Normalize(to - from);
            var aside = new Vector2(along.Y, -along.X) * wide;
            Vector2 start = from - along * wide * 0.4f, finish = to + along * wide * 0.4f;
            foreach (var (far, end) in Across)
                foreach (var (left, edge) in Across)
                {
                    var at = Vector2.Lerp(start, finish, far) + aside * (left - 0.5f);
                    places.Add(new Vector3(at.X, y + 0.01f, at.Y));
                    colors.Add(Color.White.WithAlpha(end * edge).ToBytes());
                }

            var first = places.Count - side * side;
            for (var row = 0; row < side - 1; row++)
                for (var i = first + row * side; i < first + row * side + side - 1; i++) corners.AddRange([i, i + side, i + side + 1, i, i + side + 1, i + 1]);
        }

        Backdrop("Worn", new Mesh { Name = "Worn", Positions = [.. places], Normals = [.. places.Select(_ => Vector3.UnitY)], Colors = [.. colors], Indices = [.. corners] }.Changed(), look);
    }
}
