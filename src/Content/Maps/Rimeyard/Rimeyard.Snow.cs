namespace Quellor.Content;

/// <summary>Snow lies on whatever the sky sees.</summary>
public sealed partial class Rimeyard
{
    /// <summary>
    /// It settles on upper sides under the open sky, more of it in a squall. On rock some clings to every ledge. What lies under something else
    /// of its own mesh is painted transparent.
    /// </summary>
    private const string Settling = """
        float up = normalize(facing).y, more = 0.12 * _RimeyardSquall.x;
        #ifdef FAST
        // What the light asks for too, so it is looked up once.
        float sky = openSky(at, s.normal), lump = 0.5;
        #ifdef CLINGS
        if (up + _Cling.x * 0.67 > 0.38) more += _Cling.x * (noise(vec2((at.x + at.z) * 0.3, at.y * 2.1)) - 0.33);
        #endif
        #else
        float sky = openSky(at, vec3(0.0, 1.0, 0.0)), lump = noise(at.xz * 1.3 + at.y * 0.7) * 0.6 + noise(at.xz * 4.7 + at.y * 2.9) * 0.4;
        #ifdef CLINGS
        float along = at.x + at.z;
        more += _Cling.x * (noise(vec2(along * 0.24, at.y * 1.5)) * 0.56 + noise(vec2(along * 0.9, at.y * 4.6)) * 0.3 + noise(vec2(along * 3.1, at.y * 9.0)) * 0.16 - 0.33);
        #endif
        #endif
        #ifdef CLINGS
        more *= smoothstep(0.2, 0.55, up); // nothing holds on to an upright face
        #endif
        vec2 edge = vec2(0.5, 0.74);
        #ifdef CLINGS
        if (_Cling.x > 1.0) {
            // From nearby it lies on ledges in ragged patches, not like a veil over whole facets.
            float near = clamp(8.0 / distance(eye.xyz, at), 0.0, 1.0);
            #ifdef FAST
            more -= near * 0.17;
            #else
            more += near * (0.3 * noise(vec2((at.x + at.z) * 11.0, at.y * 17.0)) - 0.32);
            #endif
            edge = mix(vec2(0.44, 0.74), vec2(0.58, 0.66), near);
        }
        #endif
        float lies = smoothstep(edge.x, edge.y, up + (lump - 0.5) * 0.5 + more);
        if (lies > 0.01) {
            // Little gets through the glass of the trainshed.
            vec2 shed = abs(at.xz - vec2(38.0, 4.75)) - vec2(11.85, 8.6);
            if (max(shed.x, shed.y) < 0.0 && at.y < 7.3) lies *= 0.75 * smoothstep(0.62, 0.75, lump + 0.35 * smoothstep(32.0, 26.0, at.x));
            lies *= smoothstep(0.3, 0.62, sky) * paint.a;
            // None gets into the rooms behind the gates, at whose far ends the sky seems open.
            vec2 past = abs(at.xz - vec2(0.0, 2.0)) - vec2(58.0, 46.0);
            if (max(past.x, past.y) > 0.0 && at.y < 10.0) lies = 0.0;
            s.color = mix(s.color, vec3(0.74, 0.81, 0.9) * (0.88 + 0.2 * lump), lies);
            s.smoothness = mix(s.smoothness, 0.25, lies);
            s.metal *= 1.0 - lies;
        }
        """;

    private static readonly SurfaceEffect Settled = new("settled snow", Settling, ("_RimeyardSquall", default)) { Merges = true };

    /// <summary>A look of its own, as drivers without a graphics processor work through whatever a look might need, for each pixel.</summary>
    private static readonly SurfaceEffect Clinging = new("clinging snow", "#define CLINGS\n" + Settling, ("_RimeyardSquall", default), ("_Cling", default)) { Merges = true };

    /// <param name="clings">How much of it finds a hold on steep sides.</param>
    private static Material Snowy(Material material, float clings = 0f)
    {
        material.Effect = clings > 0f ? Clinging : Settled;
        if (clings > 0f) material["_Cling"] = new Vector4(clings);
        return material;
    }

    /// <summary>Clean snow beside what boots and wheels have turned to slush, with an edge between them; single footprints lead off it. Vertices are transparent where people go.</summary>
    private static readonly SurfaceEffect Treads = new("trodden snow", """
        float trodden = 1.0 - paint.a;
        #ifdef FAST
        s.color = mix(s.color, vec3(0.2, 0.2, 0.215), 0.75 * trodden);
        #else
        if (trodden > 0.01) {
            float lump = noise(at.xz * 1.9) * 0.5 + noise(at.xz * 7.3) * 0.3 + noise(at.xz * 21.0) * 0.2;
            vec2 step_ = floor(at.xz * 1.8), off = fract(at.xz * 1.8) - 0.3 - 0.4 * vec2(noise(step_ * 5.3 + 0.4), noise(step_ * 7.9 + 3.6)), way = normalize(vec2(noise(step_ * 3.1 + 0.7) - 0.5, 0.22));
            // A sole and a heel: ovals alone would be stains.
            off = vec2(off.x * way.y - off.y * way.x, dot(off, way));
            float boot = max(smoothstep(0.082, 0.066, length((off - vec2(0.0, 0.06)) * vec2(1.0 + 0.8 * abs(off.y - 0.06), 0.58))), smoothstep(0.066, 0.05, length(off + vec2(0.0, 0.16))));
            boot *= smoothstep(0.08, 0.3, trodden) * (1.0 - smoothstep(8.0, 18.0, distance(eye.xyz, at)));
            s.color = mix(s.color * (1.0 - 0.3 * boot), vec3(0.2, 0.2, 0.215) * (0.6 + 0.8 * lump), 0.85 * smoothstep(0.42, 0.62, trodden + 0.7 * (lump - 0.5)));
        }
        #endif
        """) { Merges = true };

    private static Material Ground()
    {
        var made = Surfaces.Snow("#f4f7fc");
        made.Effect = Treads;
        return made;
    }

    /// <summary>White, a little blue in the hollows; transparent where people walk and along the rails that were dug free.</summary>
    private static Color Trodden(float x, float z)
    {
        var fresh = Noise.Layered(x * 0.09f + 20f, z * 0.09f + 40f, 4);
        var worn = 0f;
        foreach (var (from, to, wide) in Paths) worn = Math.Max(worn, 1f - Maths.DistanceToLine(new Vector2(x, z), from, to) / wide);
        worn = Maths.Clamp01(worn * 1.5f) * Maths.SmoothStep(0f, 1f, (Noise.Layered(x * 0.33f + 5f, z * 0.33f + 9f, 3) - 0.2f) * 2.6f);
        return Color.Lerp(new Color(0.8f, 0.86f, 0.94f), new Color(0.99f, 0.995f, 1f), Maths.SmoothStep(0f, 1f, (fresh - 0.3f) * 2.4f)).WithAlpha(1f - worn);
    }

    /// <summary>Where boots and wheels go: from, to, half the width.</summary>
    private static readonly (Vector2 From, Vector2 To, float Wide)[] Paths =
    [
        (new(-54f, 3f), new(26f, 3f), 2.4f), (new(-38f, -2.4f), new(26f, -2.4f), 2f), (new(-23f, -26f), new(-2f, -40f), 2.2f), (new(-23f, -26f), new(2f, -24f), 1.8f),
        (new(-17f, 3f), new(-17f, -20f), 1.7f), (new(17f, -20f), new(17f, -8f), 1.6f), (new(43f, -40f), new(43f, -6f), 2.2f), (new(54f, -15.5f), new(24f, -14f), 2f),
        (new(46f, 44f), new(45f, 21f), 2.4f), (new(26f, 28f), new(46f, 30f), 2f), (new(-54f, 19f), new(-16f, 13f), 2f), (new(9f, 16f), new(8f, 11f), 1.6f), (new(-54f, 38f), new(30f, 39f), 3f),
    ];
}
