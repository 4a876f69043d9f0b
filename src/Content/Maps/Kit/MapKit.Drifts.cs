namespace Quellor.Content;

/// <summary>Salt that the wind has piled up along the foot of walls.</summary>
internal sealed partial class MapKit
{
    /// <summary>Grains lie closely where a vertex is opaque and thin out towards transparent ones.</summary>
    private static readonly SurfaceEffect Grains = new("grains", """
        float near = clamp(1.0 - length(eye.xyz - at) / 16.0, 0.0, 1.0);
        float grain = mix(0.5, noise(at.xz * 70.0) * 0.6 + noise(at.xz * 31.0) * 0.4, near), lump = noise(at.xz * 4.3);
        s.alpha = smoothstep(0.34, 0.74, paint.a + (lump - 0.5) * 0.5 + (grain - 0.5) * 0.9) * smoothstep(0.0, 0.2, paint.a);
        s.color *= 0.7 + 0.2 * lump + 0.24 * grain;
        s.normal = normalize(s.normal + vec3(lump - 0.5, 0.0, grain - 0.5) * 0.5);
        """);

    /// <summary>From the wall outwards: how far, how high, how densely the grains lie.</summary>
    private static readonly (float Out, float Up, float Cover)[] Slope = [(0f, 1f, 1f), (0.3f, 0.6f, 1f), (0.62f, 0.2f, 0.7f), (1f, 0f, 0f)];

    private readonly Material _grains = new("Salt grains") { Color = Color.Hex("#cdc6b8"), Smoothness = 0.1f, Blend = Blend.Alpha, Effect = Grains, Queue = -1 };

    /// <param name="walls">Where each wall's foot runs, and the direction away from the wall.</param>
    public void Drifts(params ReadOnlySpan<(Vector2 From, Vector2 To, Vector2 Away)> walls)
    {
        const float Step = 0.8f;
        List<Vector3> places = [], normals = [];
        List<uint> colors = [];
        List<int> corners = [];
        foreach (var (from, to, away) in walls)
        {
            var along = to - from;
            var turned = along.X * away.Y - along.Y * away.X > 0f;
            var count = Math.Max(3, (int)(along.Length() / Step));
            for (var i = 0; i <= count; i++)
            {
                var at = Vector2.Lerp(from, to, (float)i / count);
                var heap = i == 0 || i == count ? 0f : Math.Max(0f, Noise.Layered(at.X * 0.3f + 11f, at.Y * 0.3f + 70f, 2) - 0.3f) * 1.6f;
                float wide = 0.2f + heap * 1.15f, high = 0.02f + heap * 0.26f;
                for (var k = 0; k < Slope.Length; k++)
                {
                    var (aside, up, cover) = Slope[k];
                    var foot = at + away * (wide * aside);
                    places.Add(new Vector3(foot.X, 0.01f + high * up, foot.Y));
                    normals.Add(new Vector3(away.X * high / wide, 1f, away.Y * high / wide).Direction());
                    colors.Add(Color.White.WithAlpha(cover * Maths.Clamp01(heap * 5f)).ToBytes());
                    if (i == 0 || k == 0) continue;
                    int d = places.Count - 1, c = d - 1, b = d - Slope.Length, a = b - 1;
                    corners.AddRange(turned ? [a, b, d, a, d, c] : [a, d, b, a, c, d]);
                }
            }
        }

        Backdrop("Salt drift", new Mesh { Name = "Salt drift", Positions = [.. places], Normals = [.. normals], Colors = [.. colors], Indices = [.. corners] }.Changed(), _grains);
    }
}
