namespace Quellor.Content;

/// <summary>What has run out on the ground: rain and oil.</summary>
internal sealed partial class MapKit
{
    /// <summary>
    /// A pool with a ragged shore on a mesh from -1 to 1: a damp rim, then a surface that mirrors the sky. The numbers are how often its shore bends
    /// in a metre, how dark rim and pool are, and how strongly it mirrors.
    /// </summary>
    private static readonly SurfaceEffect Pool = new("pool", """
        float shore = length(uv) + 0.42 * (noise(at.xz * pool.x) - 0.5) + 0.14 * (noise(at.xz * pool.x * 3.1) - 0.5);
        float deep = 1.0 - smoothstep(0.48, 0.52, shore), damp = 1.0 - smoothstep(0.53, 0.71, shore);
        s.alpha = mix(pool.y * damp, pool.z, deep);
        s.smoothness *= mix(0.3 * damp, 1.0, deep);
        vec3 way = reflect(normalize(at - eye.xyz), vec3(0.0, 1.0, 0.0));
        vec2 over = way.xz / (way.y + 0.12);
        float clouds = smoothstep(0.42, 0.72, noise(over * 1.3) * 0.65 + noise(over * 3.7) * 0.35), low = 1.0 - way.y;
        s.glow = skyColor(way) * deep * pool.w * (0.25 + clouds) * low * low;
        #ifndef FAST
        s.glow *= 1.0 - low * low; // at low angles smooth things mirror the sky by themselves
        if (deep > 0.0) {
            // The wind ruffles them, which from afar is finer than a pixel. What stands behind them hides the sky.
            float pixel = 2.0 * distance(eye.xyz, at) / (projection[1][1] * screen.y * max(way.y, 0.001));
            way.xz += (vec2(noise(at.xz * 8.0 + seconds * 0.7), noise(at.zx * 8.0 - seconds * 0.6)) - 0.5) * (0.014 - 0.014 * smoothstep(0.03, 0.12, pixel));
            vec4 seen = mirrored(way);
            float shine = low * low;
            s.glow = mix(s.glow, seen.rgb * (0.04 + 0.86 * shine * shine * low) * deep, seen.a);
            s.smoothness *= 1.0 - seen.a;
        }
        #endif
        """, ("pool", new Vector4(0.8f, 0.66f, 0.88f, 0.24f))) { Mirrors = true };

    /// <summary>Oil on such a mesh: most of it has soaked into the ground, and only the middle is still wet.</summary>
    private static readonly SurfaceEffect Stain = new("stain", """
        float grain = noise(at.xz * 21.0);
        float shore = length(uv) + 0.5 * (noise(at.xz * 4.3) - 0.5) + 0.22 * (noise(at.xz * 12.0) - 0.5);
        float wet = 1.0 - smoothstep(0.18, 0.4, shore), soaked = 1.0 - smoothstep(0.3, 0.8, shore);
        s.alpha = max(soaked * (0.34 + 0.34 * grain), 0.84 * wet) * (1.0 - smoothstep(0.85, 1.0, length(uv)));
        s.smoothness *= wet;
        """);

    private readonly Material _water = new("Puddle") { Color = Color.Hex("#14191b"), Smoothness = 0.9f, Blend = Blend.Alpha, Effect = Pool, Queue = -2 };
    private readonly Material _oil = new("Oil") { Color = Color.Hex("#17120e"), Smoothness = 0.4f, Blend = Blend.Alpha, Effect = Stain, Queue = -3 };

    /// <summary>How strongly pools mirror the sky: more where it burns.</summary>
    public float Mirrors { set => _water["pool"] = _water["pool"] with { W = value }; }

    public void Puddle(float x, float z, float radius, float y = 0f)
    {
        Spill("Puddle", _water, new Vector3(x, y + 0.012f, z), new Vector2(1.95f, 1.5f) * radius, _looks.Range(0f, 180f));
        // Boots splash in it.
        var wet = new Vector3(radius * 0.8f, 0.012f, radius * 0.7f);
        new Piece("Puddle").Solid(new Vector3(x, y, z) - wet with { Y = 0.1f }, new Vector3(x, y, z) + wet).Stand(_group);
    }

    /// <summary>What machines and drums have lost.</summary>
    public void Oil(float x, float z, float radius, float y = 0f) => Spill("Oil", _oil, new Vector3(x, y + 0.014f, z), new Vector2(2.1f, 1.6f) * radius, x * 77f);

    /// <summary>Drops of oil all over the place, most of them small.</summary>
    /// <param name="isFree">Where something may lie.</param>
    public void Drips((float From, float To) x, (float From, float To) z, int count, Func<float, float, bool> isFree, float y = 0f)
    {
        for (var i = 0; i < count; i++)
        {
            float size = _looks.Range(0f, 1f), narrow = _looks.Range(0.5f, 1f);
            float atX = _looks.Range(x.From, x.To), atZ = _looks.Range(z.From, z.To), yaw = _looks.Range(0f, 360f);
            if (isFree(atX, atZ)) Spill("Oil", _oil, new Vector3(atX, y + 0.014f, atZ), new Vector2(1f, narrow) * (0.16f + 0.75f * size * size * size), yaw);
        }
    }

    private void Spill(string name, Material material, Vector3 at, Vector2 reach, float yaw)
    {
        var flat = Model("Pool", static () => new MeshBuilder().Quad(new(-1f, 0f, -1f), new(-1f, 0f, 1f), new(1f, 0f, 1f), new(1f, 0f, -1f), Vector3.UnitY).Build("Pool"));
        Backdrop(name, flat, material, at, yaw).Transform.LocalScale = new Vector3(reach.X, 1f, reach.Y);
    }
}
