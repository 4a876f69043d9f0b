namespace Quellor.Content;

/// <summary>Roofs that one walks on.</summary>
internal sealed partial class MapKit
{
    /// <summary>Lengths of tarred felt: each has weathered in its own way, and seams were sealed by hand.</summary>
    private static readonly SurfaceEffect Lengths = new("roof felt", """
        float row = floor(at.z / 1.1), shift = noise(vec2(row * 7.3, 2.0)) * 9.0, piece = floor((at.x + shift) / 8.5);
        float age = noise(vec2(row * 3.1 + piece * 5.7, piece * 2.3 + row)), grain = noise(at.xz * 0.7) * 0.6 + noise(at.xz * 3.3) * 0.4;
        // One length overlaps the next, and hot tar has run out between them.
        float across = fract(at.z / 1.1) + 0.02 * (noise(at.xz * 4.0) - 0.5), along = fract((at.x + shift) / 8.5) + 0.004 * (noise(at.xz * 4.0) - 0.5);
        float seam = 0.75 * smoothstep(0.955, 0.97, across) * (1.0 - smoothstep(0.985, 1.0, across)) + 0.6 * smoothstep(0.992, 0.995, along);
        vec3 felt = mix(vec3(0.052, 0.056, 0.062), vec3(0.15, 0.148, 0.138), clamp(age * 0.7 + grain * 0.55 - 0.15, 0.0, 1.0));
        // Moss grows where it stays damp.
        float moss = smoothstep(0.6, 0.8, noise(at.xz * 0.33 + 40.0) * 0.65 + noise(at.xz * 2.9) * 0.35);
        felt = mix(felt, vec3(0.085, 0.1, 0.035), 0.7 * moss);
        #ifndef FAST
        // It is strewn with slate grit, which shows near by.
        float near = 1.0 - smoothstep(4.0, 16.0, distance(eye.xyz, at)), grit = noise(at.xz * 37.0) * 0.5 + noise(at.xz * 90.0) * 0.5;
        #ifdef GRAIN
        // The wind sweeps loose grit together: thinly, so that one still sees what it lies on, and grain by grain towards its edges.
        float swept = smoothstep(0.56, 0.8, patches(at.xz * 1.4) + 0.3 * near * (grit - 0.5));
        felt = mix(felt, vec3(0.165, 0.15, 0.13), 0.6 * swept);
        seam *= 1.0 - 0.5 * swept;
        #endif
        felt *= 1.0 + near * 0.8 * (grit - 0.5) * (1.0 - min(seam, 1.0));
        #endif
        s.color *= felt * (1.0 - 0.6 * min(seam, 1.0));
        s.smoothness = mix(s.smoothness, 0.5, seam);
        """) { Merges = true };

    /// <param name="tone">White is as dark as tar; more than white is old and bleached.</param>
    public static Material Felt(Color tone) => new("Concrete felt") { Color = tone, Smoothness = 0.12f, Effect = Lengths };

    /// <summary>Boards that spare a roof where people walk. Where two ways meet, the later one lies on the earlier one.</summary>
    public void Duckboards(float y, params ReadOnlySpan<(Vector2 From, Vector2 To)> ways)
    {
        const float Step = 0.17f, Thick = 0.03f;
        var (shape, top) = (new MeshBuilder(), 0.055f);
        foreach (var (from, to) in ways)
        {
            var length = Vector2.Distance(from, to);
            var turn = Look.Yaw(Look.YawOf(new Vector3(to.X - from.X, 0f, to.Y - from.Y)));
            for (var at = 0f; at < length; at += Step)
            {
                if (_looks.Chance(0.05f)) continue;
                var middle = Vector2.Lerp(from, to, at / length);
                // From some steps away one sees their edges, not the gaps between them.
                shape.Painted(Color.Hex("#a08a6c").Times(_looks.Range(0.7f, 1.05f))).Push(new Vector3(middle.X, y + top, middle.Y), turn * Look.Yaw(_looks.Range(-1.5f, 1.5f)))
                    .Box(new Vector3(0f, Thick * -0.5f, 0f), new Vector3(0.84f, Thick, 0.13f), -Vector3.UnitY, Vector3.UnitX, -Vector3.UnitX).Pop();
            }

            foreach (var side in (ReadOnlySpan<float>)[-0.3f, 0.3f]) shape.Painted(Color.Hex("#5e503e")).Push(new Vector3((from.X + to.X) * 0.5f, y, (from.Y + to.Y) * 0.5f), turn).Box(new Vector3(side, (top - 0.01f) * 0.5f, 0f), new Vector3(0.07f, top - 0.01f, length)).Pop();
            top += 0.008f;
        }

        Bed(Backdrop("Duckboards", shape.Build("Duckboards"), Palette.Painted));
    }
}
