namespace Quellor.Content;

/// <summary>What the wind has left: at the foot of walls, and in heaps before them.</summary>
internal sealed partial class MapKit
{
    /// <summary>Grains lie closely where a vertex is opaque and thin out towards transparent ones.</summary>
    private static readonly SurfaceEffect Grains = new("grains", """
        float near = clamp(1.0 - length(eye.xyz - at) / 16.0, 0.0, 1.0);
        float grain = mix(0.5, noise(at.xz * 70.0) * 0.6 + noise(at.xz * 31.0) * 0.4, near), lump = noise(at.xz * 4.3);
        #ifdef FAST
        float crust = 0.5;
        #else
        float crust = noise(at.xz * 1.3 + 17.0) * 0.6 + noise(at.xz * 3.1) * 0.4; // people and rain have been at it
        #endif
        s.alpha = smoothstep(0.3, 0.86, paint.a * (0.7 + 0.6 * crust) + (lump - 0.5) * 0.5 + (grain - 0.5) * 0.9) * smoothstep(0.0, 0.2, paint.a) * 0.94;
        s.color *= 0.34 + 0.2 * lump + 0.24 * grain + 0.56 * crust;
        s.normal = normalize(s.normal + vec3(lump - 0.5, 0.0, grain - 0.5) * 0.5);
        """);

    /// <summary>From the wall outwards: how far, how high, how densely the grains lie.</summary>
    private static readonly (float Out, float Up, float Cover)[] Profile = [(0f, 1f, 1f), (0.3f, 0.6f, 1f), (0.62f, 0.2f, 0.7f), (1f, 0f, 0f)];

    /// <summary>Dull, or its clear rim would shine under a low sun.</summary>
    private readonly Material _grains = new(palette.Dirt.Name + " grains") { Color = palette.Dirt.Heap, Smoothness = 0f, Blend = Blend.Alpha, Effect = Grains, Queue = -1 };

    /// <param name="walls">Where each wall's foot runs, and the direction away from the wall.</param>
    public void Drifts(params ReadOnlySpan<(Vector2 From, Vector2 To, Vector2 Away)> walls)
    {
        const float Step = 0.8f;
        // Steps and bullets notice this much of it.
        const float Heard = 0.6f;
        var name = Palette.Dirt.Name + " drift";
        var heard = new Piece(name);
        foreach (var (from, to, away) in walls)
        {
            // Each for itself, so that those behind walls cost nothing and far ones become simpler.
            List<Vector3> places = [], normals = [];
            List<uint> colors = [];
            List<int> corners = [];
            var along = to - from;
            var turned = along.X * away.Y - along.Y * away.X > 0f;
            var count = Math.Max(3, (int)(along.Length() / Step));
            Vector2 low = Vector2.Min(Vector2.Min(from, to), Vector2.Min(from, to) + away * Heard), high = Vector2.Max(Vector2.Max(from, to), Vector2.Max(from, to) + away * Heard);
            heard.Solid(new Vector3(low.X, 0f, low.Y), new Vector3(high.X, 0.02f, high.Y));
            for (var i = 0; i <= count; i++)
            {
                var at = Vector2.Lerp(from, to, (float)i / count);
                var heap = i == 0 || i == count ? 0f : Math.Max(0f, Noise.Layered(at.X * 0.3f + 11f, at.Y * 0.3f + 70f, 2) - 0.3f) * 1.6f;
                float wide = 0.2f + heap * 1.15f, tall = 0.02f + heap * 0.26f;
                for (var k = 0; k < Profile.Length; k++)
                {
                    var (aside, up, cover) = Profile[k];
                    var foot = at + away * (wide * aside);
                    places.Add(new Vector3(foot.X, 0.01f + tall * up, foot.Y));
                    normals.Add(new Vector3(away.X * tall / wide, 1f, away.Y * tall / wide).Direction());
                    colors.Add(Color.White.WithAlpha(cover * Maths.Clamp01(heap * 5f)).ToBytes());
                    if (i == 0 || k == 0) continue;
                    int d = places.Count - 1, c = d - 1, b = d - Profile.Length, a = b - 1;
                    corners.AddRange(turned ? [a, b, d, a, d, c] : [a, d, b, a, c, d]);
                }
            }

            Backdrop(name, new Mesh { Name = name, Positions = [.. places], Normals = [.. normals], Colors = [.. colors], Indices = [.. corners] }.Changed(), _grains);
        }

        heard.Stand(_group);
    }

    /// <summary>Dirt creeps up from the ground, soot and rain come down from above, and no two fields are quite alike.</summary>
    private void Grime(MeshBuilder shape, Storey y)
    {
        var dirt = Palette.Dirt;
        shape.Repaint((at, normal, color) =>
        {
            var patch = Noise.Layered(at.X * 0.13f + at.Y * 0.31f + 7f, at.Z * 0.13f + 3f, 3);
            var low = 1f - Maths.SmoothStep(0f, 1f, (at.Y - y.Floor) / Math.Max(0.8f, y.Height * 0.45f));
            var worn = color.Times(0.72f + 0.3f * patch - 0.1f * (1f - low));
            return Color.Lerp(worn, dirt.Tone, low * dirt.Share * Maths.Clamp01(patch * 1.7f - 0.2f) * (1f - Math.Abs(normal.Y)));
        });
    }
}
