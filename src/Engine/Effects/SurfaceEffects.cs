namespace Quellor.Engine;

/// <summary>Looks that most games need, and examples for looks of one's own.</summary>
public static class SurfaceEffects
{
    /// <summary>
    /// Markings on the ground: an edge line, a faint inside, a second ring. The mesh's x coordinate is the distance from the middle, 1 at the edge;
    /// y runs around from 0 to 1, or along a lane. The opacity of its vertices fades it. Use an unlit see-through material.
    /// </summary>
    public static SurfaceEffect GroundRing { get; } = new("ground ring", """
        float beyond = max(uv.x - 1.0, 0.0), within = max(1.0 - uv.x, 0.0);
        float pulse = 1.0 + ringPulse.x * sin(seconds * ringPulse.y * 6.2831853);
        float inwards = clamp(within / max(ringShape.x, 0.002), 0.0, 1.0);
        float outwards = clamp(beyond / max(ringShape.y * 2.2, 0.002), 0.0, 1.0);
        float line = (1.0 - inwards) * (1.0 - inwards) * (1.0 - outwards) * (1.0 - outwards);
        if (ringSector.x > 0.0) {
            // A slice has two more edges, which run to the middle.
            float side = min(uv.y, 1.0 - uv.y) * ringSector.x * uv.x;
            line = max(line, (1.0 - clamp(side / max(ringShape.y, 0.01), 0.0, 1.0)) * step(uv.x, 1.0));
        }
        float fill = ringShape.w * step(uv.x, 1.0) * (0.5 + 0.5 * uv.x);
        float second = ringSecond.y * (1.0 - smoothstep(0.0, ringShape.y * 0.6 + 0.004, abs(uv.x - ringSecond.x)));
        if (ringSecond.z > 0.5) second *= smoothstep(0.35, 0.45, abs(fract(uv.y * ringSecond.z + seconds * ringSecond.w * ringSecond.z) - 0.5) * 2.0);
        float strength = (line * ringShape.z + fill + second) * pulse;
        if (uv.y < ringSector.w) strength = 0.0;
        s.alpha *= clamp(strength, 0.0, 1.0);
        s.color *= 1.0 + ringPulse.z * 2.0 * line;
        """,
        ("ringShape", new Vector4(0.08f, 0.045f, 1f, 0.12f)), ("ringSecond", default), ("ringSector", new Vector4(0f, 1f, 0.1f, -1f)), ("ringPulse", new Vector4(0f, 0f, 0.35f, 0f)));

    /// <summary>Ripples that run across a smooth surface. Use it see-through, with some softness, over a darker ground.</summary>
    public static SurfaceEffect Water { get; } = new("water", """
        vec2 run = waterFlow.xy * seconds, place = at.xz * waterFlow.z;
        float here = noise(place + run) + 0.6 * noise(place * 2.3 - run * 1.7) + 0.3 * noise(place * 5.1 + run * 2.9);
        float east = noise(place + vec2(0.15, 0) + run) + 0.6 * noise((place + vec2(0.15, 0)) * 2.3 - run * 1.7) + 0.3 * noise((place + vec2(0.15, 0)) * 5.1 + run * 2.9);
        float north = noise(place + vec2(0, 0.15) + run) + 0.6 * noise((place + vec2(0, 0.15)) * 2.3 - run * 1.7) + 0.3 * noise((place + vec2(0, 0.15)) * 5.1 + run * 2.9);
        s.normal = normalize(s.normal + vec3(here - east, 0.0, here - north) * waterFlow.w);
        """,
        ("waterFlow", new Vector4(0.25f, 0.1f, 1.2f, 0.6f)));

    /// <summary>Leaves, grass, flags: the higher the vertex's opacity... of its colour, the more it sways. Wind is (direction x, z, strength, speed).</summary>
    public static SurfaceEffect Sway { get; } = new("sway", "", ("wind", new Vector4(0.8f, 0.4f, 0.08f, 1.6f)))
    {
        Move = """
            float gust = sin(seconds * wind.w + dot(point.xz, vec2(0.35, 0.27))) + 0.4 * sin(seconds * wind.w * 2.7 + dot(point.xz, vec2(1.3, 1.7)));
            point.xz += wind.xy * wind.z * gust * (1.0 - color.a);
            """,
    };

    /// <summary>
    /// Wires and cables, as wide as own says in metres. They turn their flat side to the eye, and far away they stay as wide as a pixel and turn fainter
    /// instead, so that they don't break into dots. The mesh has two vertices at each point; their normals run along the wire, one forwards and one
    /// backwards. Use a see-through material.
    /// </summary>
    public static SurfaceEffect Wire { get; } = new("wire", """
        float pixel = 2.0 * (view * vec4(at, 1.0)).z / (projection[1][1] * screen.y);
        s.alpha *= clamp(own / (1.3 * pixel), 0.0, 1.0);
        """)
    {
        Move = """
            vec3 toEye = eye.xyz - point;
            float pixel = 2.0 * max((view * vec4(point, 1.0)).z, 0.0) / (projection[1][1] * screen.y);
            point += normalize(cross(normal, toEye)) * 0.5 * max(own, 1.3 * pixel);
            normal = normalize(toEye);
            """,
    };

    /// <summary>A body of light that shows where something would stand: bright edges, lines that climb.</summary>
    public static SurfaceEffect Ghost { get; } = new("ghost", """
        float edge = 1.0 - abs(dot(s.normal, normalize(eye.xyz - at)));
        float lines = 0.75 + 0.25 * sin(at.y * 60.0 - seconds * 5.0);
        s.alpha *= (0.18 + 0.82 * edge * edge) * lines;
        s.color *= 1.4;
        """);

    /// <summary>Almost nothing: what lies behind bends around its edges. Own (0 to 1) makes it visible.</summary>
    public static SurfaceEffect Cloak { get; } = new("cloak", """
        vec3 across = (view * vec4(s.normal, 0.0)).xyz;
        float edge = 1.0 - abs(across.z);
        vec2 bend = across.xy * (0.012 + 0.035 * edge) + 0.003 * vec2(sin(at.y * 31.0 + seconds * 3.0), cos(at.y * 27.0 - seconds * 2.3));
        s.color = behind(bend) * (1.0 - 0.12 * edge) + s.color * (0.04 * edge * edge + 0.4 * own);
        s.alpha = 1.0;
        """)
    {
        SeesBehind = true,
    };
}
