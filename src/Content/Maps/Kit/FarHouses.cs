namespace Quellor.Content;

/// <summary>
/// Fronts of houses and ships that nobody comes near. Only their walls are there: floors, windows, ledges and what rain and soot have left are worked out for each pixel.
/// Texture coordinates count rooms, from a lower corner on.
/// </summary>
internal static class FarHouses
{
    /// <summary>Of a house whose windows burn.</summary>
    public const float Burning = 0.8f;

    /// <summary>Vertices tell in their opacity which house it is, and 1 for roofs and whatever else has no windows.</summary>
    private static readonly SurfaceEffect Seen = new("far houses", """
        // Where fog ends, their upper floors stand out of it, fainter from street to street.
        if (fogColor.w < 1.5) s.haze = 1.0 - 0.3 * exp(1.0 - max(distance(eye.xyz, at) / fogRange.y, 1.0)) * smoothstep(5.0, 24.0, at.y);
        bool upright = abs(normalize(facing).y) < 0.4;
        // Some opacities lie right between two houses, and each pixel would choose one for itself.
        float house = floor(paint.a * 60.0 + 0.03);
        #ifdef FAST
        if (paint.a < 0.95 && upright) {
            vec2 room = floor(uv), off = abs(uv - room - vec2(0.5, 0.54));
            float who = hash(room + house);
            if (off.x < 0.2 && off.y < 0.27) {
                s.color *= 0.34;
                s.glow = paint.a > 0.7 ? vec3(2.6, 0.35, 0.04) * step(0.45, who) : vec3(0.9, 0.42, 0.1) * step(0.88, who) * step(sunWay.y, 0.3);
            }
        }
        #else
        float along = upright ? at.x + at.z : at.x, above = upright ? at.y * 0.16 : at.z;
        float worn = noise(vec2(along * 0.9, above)) * 0.6 + noise(vec2(along * 2.7, above * 2.1 + 9.0)) * 0.4;
        s.color *= 0.66 + 0.56 * worn;
        float slope = abs(normalize(facing).y);
        if (slope > 0.4 && slope < 0.96) {
            // Rows of tiles, some of them newer than the rest.
            vec2 tile = vec2(dot(at.xz, normalize(vec2(facing.z, -facing.x))) * 1.6, at.y * 2.6), over = fwidth(tile);
            float seen = 1.0 - smoothstep(0.3, 0.9, max(over.x, over.y)), row = fract(tile.y);
            s.color *= 1.0 + seen * (0.5 * (hash(floor(tile)) - 0.5) - 0.3 * smoothstep(0.7, 0.95, row));
            s.color *= 0.85 + 0.3 * hash(floor(tile / vec2(9.0, 7.0)));
        }
        if (paint.a < 0.95 && upright) {
            vec2 room = floor(uv), in_ = uv - room, pixel = max(fwidth(uv), 0.001);
            float who = hash(room + house), sharp = 1.0 - smoothstep(0.25, 0.7, max(pixel.x, pixel.y));
            bool ground = room.y < 0.5;
            vec2 size = ground ? vec2(0.36, 0.37) : vec2(0.17 + 0.09 * hash(vec2(house, 1.0)), 0.25 + 0.07 * hash(vec2(house, 2.0)));
            vec2 off = abs(in_ - vec2(0.5, ground ? 0.42 : 0.54)) - size;
            vec2 inside = 1.0 - smoothstep(-pixel * 0.5, pixel * 0.5, off), around = 1.0 - smoothstep(-pixel * 0.5, pixel * 0.5, off - vec2(0.055, 0.04));
            float pane = inside.x * inside.y, frame = around.x * around.y - pane;
            float bars = step(abs(in_.x - 0.5), 0.018) * sharp;
            // A ledge at each floor, with its shade below.
            float ledge = smoothstep(0.94, 0.96, in_.y), shade = smoothstep(0.82, 0.94, in_.y) * (1.0 - ledge);
            // Rain runs from the sills, damp climbs up from the street.
            float below = (1.0 - smoothstep(0.0, size.x + 0.04, abs(in_.x - 0.5))) * (1.0 - smoothstep(0.0, 0.26, in_.y)) * (ground ? 0.0 : 1.0);
            s.color *= (1.0 + sharp * (0.3 * ledge - 0.28 * shade - 0.3 * below * worn)) * mix(0.62, 1.0, smoothstep(0.0, 1.2, uv.y));
            s.color = mix(s.color, s.color * 1.45, frame * sharp);
            // At dusk somebody is still at home here and there.
            float evening = max(1.0 - smoothstep(0.15, 0.35, sunWay.y), 1.0 - smoothstep(0.25, 0.6, dot(skyLight.rgb, vec3(0.3, 0.5, 0.2))));
            float home = step(1.0 - 0.2 * evening, who), cloth = step(0.55, hash(room.yx + house + 3.0)) * smoothstep(0.1, 0.12, abs(in_.x - 0.5));
            pane *= 1.0 - 0.6 * bars;
            s.color = mix(s.color, mix(vec3(0.018, 0.022, 0.026), s.color * 0.5, cloth * 0.6), pane);
            s.smoothness = mix(s.smoothness, 0.84, pane * (1.0 - cloth));
            s.normal = normalize(s.normal + (vec3(who, hash(room + 7.0), hash(room + 11.0)) - 0.5) * 0.05 * pane); // no two panes hang quite alike
            vec3 lamp = mix(vec3(1.0, 0.45, 0.12), vec3(0.85, 0.56, 0.26), hash(room + 5.0)) * (0.25 + 0.75 * in_.y) * mix(0.9, 0.55, cloth) * (1.0 - 0.9 * bars);
            if (paint.a > 0.7 && who > 0.45) {
                float lick = noise(vec2(uv.x * 3.0 + who * 9.0, uv.y * 2.2 - seconds * 1.6));
                lamp = mix(vec3(0.9, 0.12, 0.01), vec3(3.4, 1.3, 0.28), lick * lick * (1.3 - in_.y));
                home = 1.0;
            }
            s.glow = lamp * home * pane;
        }
        #endif
        """) { Merges = true };

    /// <summary>For whole skylines, roofs included.</summary>
    public static Material Look => field ??= new Material("Far houses") { Smoothness = 0.1f, Effect = Seen };

    /// <summary>Windows in the front of a roof that begins at a height, for whoever looks along z.</summary>
    public static void Dormers(MeshBuilder shape, Vector3 size, float who, Color roof)
    {
        var paint = shape.Paint;
        for (var x = size.X * -0.5f + 2.6f; x < size.X * 0.5f - 2f; x += 4.8f)
        {
            Walls(shape.Painted(paint).Push(new Vector3(x, size.Y + 0.5f, size.Z * -0.5f + 1.9f)), new Vector3(1.5f, 1.9f, 2.6f), who, new Vector2(3f, 3f));
            shape.Painted(roof).Box(new Vector3(0f, 2f, -0.1f), new Vector3(1.9f, 0.2f, 3f), -Vector3.UnitY).Pop();
        }

        shape.Painted(paint);
    }

    /// <summary>Four walls with windows on the ground, in the present colour, for a house in the middle of the present placing.</summary>
    /// <param name="who">0 to 0.69: each looks different. See <see cref="Burning"/>.</param>
    /// <param name="room">Metres from one window to the next, and from floor to floor.</param>
    public static MeshBuilder Walls(MeshBuilder shape, Vector3 size, float who, Vector2 room)
    {
        var rooms = new Vector3(Count(size.X / room.X), Count(size.Y / room.Y), Count(size.Z / room.X));
        var paint = shape.Paint;
        shape.Painted(paint.WithAlpha(who)).Push(new Vector3(size.X * -0.5f, 0f, size.Z * -0.5f), scale: size / rooms).Box(rooms * 0.5f, rooms, -Vector3.UnitY).Pop();
        return shape.Painted(paint);

        static float Count(float rooms) => MathF.Max(1f, MathF.Round(rooms));
    }
}
