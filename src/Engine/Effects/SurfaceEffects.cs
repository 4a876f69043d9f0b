namespace Quellor.Engine;

/// <summary>Looks that most games need, and examples for looks of one's own.</summary>
public static class SurfaceEffects
{
    /// <summary>
    /// Markings on the ground: a hard edge line with a dark rim, a faint inside, a second line. The mesh's x coordinate is the distance from the
    /// middle, 1 at the edge; y runs around from 0 to 1, or along a lane. The opacity of its vertices fades it. Use an unlit see-through material.
    /// With its middle in ringPlace and its front in ringAhead it is painted onto what is seen below it, step by step, and the mesh only says where. Plain
    /// pictures have it on the mesh itself.
    /// </summary>
    public static SurfaceEffect GroundRing { get; } = new("ground ring", """
        vec3 toEye = eye.xyz - at;
        float far = length(toEye), size = max(ringPulse.w, 0.05);
        vec2 spot = uv;
        if (ringPlace.w > 0.0) {
            vec3 up = normalize(facing), ahead = ringAhead.xyz;
            vec3 ground = at - toEye / far * min(0.35, far * 0.3 / 0.7);
            #ifndef FAST
            vec3 cover = ground;
            ground = beyond();
            s.alpha *= 1.0 - smoothstep(0.2, 0.32, abs(dot(ground - cover, up)));
            #endif
            vec2 plan = vec2(dot(ground - ringPlace.xyz, cross(up, ahead)), dot(ground - ringPlace.xyz, ahead));
            float turn = atan(plan.x, plan.y);
            spot = ringAhead.w > 0.0 ? vec2(abs(plan.x) / size, plan.y / ringAhead.w)
                : vec2(length(plan) / size, ringSector.x > 0.0 ? turn / ringSector.x + 0.5 : fract(turn / 6.2831853));
        }

        // Lines never get thinner than a few pixels, as seen from the side.
        float pixel = 2.0 * far / (projection[1][1] * screen.y * size * max(abs(dot(normalize(facing), toEye)) / far, 0.12));
        float within = 1.0 - spot.x, beat = 1.0 + ringPulse.x * sin(seconds * ringPulse.y * 6.2831853);
        float hard = max(min(ringShape.x, 0.09 / size), 2.0 * pixel);
        float line = smoothstep(-0.5 * pixel, 0.5 * pixel, within) * (1.0 - smoothstep(hard - 0.5 * pixel, hard + 0.5 * pixel, within));
        float glow = within > 0.0 ? pow(clamp(1.0 - within / max(ringShape.x, 0.002), 0.0, 1.0), 2.0) : 0.0;
        float halo = within > 0.0 ? 0.0 : pow(clamp(1.0 + within / max(ringShape.y * 2.2, 0.002), 0.0, 1.0), 3.0);
        float rim = smoothstep(-max(0.05 / size, 2.0 * pixel) - pixel, -max(0.05 / size, 1.5 * pixel), within) * step(within, 0.5 * pixel);
        if (ringSector.x > 0.0) {
            // A slice has two more edges, which run to the middle.
            float side = min(spot.y, 1.0 - spot.y) * ringSector.x * spot.x;
            line = max(line, (1.0 - smoothstep(hard - 0.5 * pixel, hard + 0.5 * pixel, side)) * step(0.0, within));
            s.alpha *= step(0.0, side);
        }
        float fill = ringShape.w * step(0.0, within) * (0.35 + 0.45 * spot.x);
        float wide = max(0.03 / size, 1.2 * pixel);
        float second = ringSecond.y * (1.0 - smoothstep(wide, wide + pixel, abs(spot.x - ringSecond.x))) * step(0.0, within);
        if (ringSecond.z > 0.5) second *= smoothstep(0.35, 0.45, abs(fract(spot.y * ringSecond.z + seconds * ringSecond.w * ringSecond.z) - 0.5) * 2.0);
        float strength = clamp((min(ringShape.z, 1.6) * (line + 0.32 * glow + 0.25 * halo) + fill + second) * beat, 0.0, 1.0);
        float dark = 0.5 * rim * min(ringShape.z, 1.0) * (1.0 - strength);
        if (spot.y < ringSector.w) strength = dark = 0.0;
        s.alpha *= strength + dark;
        // The inside is darker than the lines, or it would glare at night.
        s.color *= mix(0.42, 1.0 + ringPulse.z * 1.5 * line, clamp(max(line, second), 0.0, 1.0)) * strength / max(strength + dark, 0.001);
        """,
        ("ringShape", new Vector4(0.08f, 0.045f, 1f, 0.12f)), ("ringSecond", default), ("ringSector", new Vector4(0f, 1f, 0.1f, -1f)), ("ringPulse", new Vector4(0f, 0f, 0.35f, 1f)),
        ("ringPlace", default), ("ringAhead", new Vector4(0f, 0f, 1f, 0f)))
    {
        SeesDepth = true,
        // Towards the eye, so that steps don't hide it; it stays where it is in the picture.
        Move = """
            if (ringPlace.w > 0.0) {
                float far = length(eye.xyz - point);
                point += (eye.xyz - point) / far * min(0.35, 0.3 * far);
            }
            """,
    };

    /// <summary>Ripples that run across a smooth surface. Use it see-through, with some softness, over a darker ground.</summary>
    public static SurfaceEffect Water { get; } = new("water", """
        vec2 run = waterFlow.xy * seconds, place = at.xz * waterFlow.z;
        float here = noise(place + run) + 0.6 * noise(place * 2.3 - run * 1.7) + 0.3 * noise(place * 5.1 + run * 2.9);
        float east = noise(place + vec2(0.15, 0) + run) + 0.6 * noise((place + vec2(0.15, 0)) * 2.3 - run * 1.7) + 0.3 * noise((place + vec2(0.15, 0)) * 5.1 + run * 2.9);
        float north = noise(place + vec2(0, 0.15) + run) + 0.6 * noise((place + vec2(0, 0.15)) * 2.3 - run * 1.7) + 0.3 * noise((place + vec2(0, 0.15)) * 5.1 + run * 2.9);
        s.normal = normalize(s.normal + vec3(here - east, 0.0, here - north) * waterFlow.w);
        """,
        ("waterFlow", new Vector4(0.25f, 0.1f, 1.2f, 0.6f)));

    /// <summary>Leaves, grass, flags: the lower the opacity of a vertex's colour, the more it sways; at 1 it stays where it is. Wind is (direction x, z, strength, speed).</summary>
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
