namespace Quellor.Content;

/// <summary>A wall of dust in the east-north-east, from which the wind comes. It rolls, but never arrives.</summary>
public sealed partial class Dustline
{
    /// <summary>It is as thick as it is far, so the haze before it is taken off again.</summary>
    private static readonly SurfaceEffect Rolling = new("dust storm", """
        vec2 place = vec2(uv.x * 24.0 - front.w * 4.0, uv.y * 5.0 - front.w * 10.0), lit = vec2(-0.17, 0.26);
        // Puffs with creases between them, lit from above and one side.
        float fine = noise(place * 5.7 + 3.0), here = noise(place) * 0.55 + abs(noise(place * 2.3 + 7.0) * 2.0 - 1.0) * 0.28;
        float there = noise(place + lit) * 0.55 + abs(noise((place + lit * 0.5) * 2.3 + 7.0) * 2.0 - 1.0) * 0.28;
        // Towers of different heights; puffs only fray their edges.
        float tower = noise(vec2(uv.x * 6.0 + 2.0, 4.0)) * 0.34 + noise(vec2(uv.x * 19.0 - front.w * 3.3, 9.0)) * 0.13 + noise(vec2(uv.x * 52.0 - front.w * 4.0, 2.0)) * 0.05;
        float crest = 0.46 + tower - uv.y + (here + fine * 0.5 - 0.6) * 0.14;
        vec3 dust = mix(vec3(0.2, 0.095, 0.035), vec3(0.74, 0.5, 0.28), clamp(uv.y * 0.66 + here * 0.26 + fine * 0.1 + (here - there) * 0.8 - 0.08, 0.0, 1.0));
        vec4 haze = fogAt(at);
        dust = mix(haze.rgb, dust, 0.82 * smoothstep(0.0, 0.14, uv.y + 0.05));
        s.alpha = smoothstep(0.0, 0.06, crest) * paint.a;
        s.color = (dust - haze.rgb * haze.a) / max(1.0 - haze.a, 0.02);
        """);

    private static Material Storm => field ??= new Material("Dust storm") { Shading = Shading.Unlit, Blend = Blend.Alpha, Effect = Rolling, TwoSided = true, Queue = -9 };

    private static Mesh StormMesh()
    {
        const int Across = 60;
        const float Away = 330f, Tall = 128f, Middle = 68f, Half = 62f;
        var count = (Across + 1) * 2;
        var mesh = new Mesh { Name = "Dust storm", Positions = new Vector3[count], Normals = new Vector3[count], Coordinates = new Vector2[count], Colors = new uint[count], Indices = new int[Across * 6] };
        for (var i = 0; i < count; i++)
        {
            float u = i % (Across + 1) / (float)Across, v = i / (Across + 1);
            var way = Look.Yaw(Middle + (u * 2f - 1f) * Half).Forward();
            // Highest in the middle; its foot runs ahead.
            var swell = Math.Max(0f, MathF.Sin(MathF.PI * u));
            mesh.Positions[i] = way * (Away + v * 40f) + Vector3.UnitY * (Tall * v * (0.35f + 0.65f * MathF.Sqrt(swell)) - 2f);
            mesh.Normals[i] = -way;
            mesh.Coordinates[i] = new Vector2(u, v);
            mesh.Colors[i] = Color.White.WithAlpha(Maths.SmoothStep(0f, 1f, Maths.Clamp01(swell * 2.6f))).ToBytes();
        }

        var next = 0;
        for (var a = 0; a < Across; a++)
        {
            var b = a + Across + 1;
            foreach (var corner in (ReadOnlySpan<int>)[a, b, b + 1, a, b + 1, a + 1]) mesh.Indices[next++] = corner;
        }

        return mesh.Changed();
    }
}
