namespace Quellor.Content;

/// <summary>
/// Rooms behind windows that nobody enters. Only the pane is there; what one sees through it is worked out for each pixel, and moves as one walks past:
/// shelves and goods behind shop windows, curtains and a lamp behind others.
/// </summary>
internal static class Interiors
{
    /// <summary>Vertices tell the place on the pane (red, green), who lives there (blue), and what it is: a flat, or a shop from 0.75 on, and the more the wider.</summary>
    private static readonly SurfaceEffect Seen = new("interiors", """
        bool shop = paint.a > 0.7;
        vec3 n = normalize(facing), right = cross(n, vec3(0.0, 1.0, 0.0)), way = normalize(at - eye.xyz);
        vec3 w = vec3(dot(way, right), way.y, max(-dot(way, n), 0.04));
        w.xy += vec2(lessThan(abs(w.xy), vec2(0.0005))) * 0.001;
        vec2 pane = shop ? vec2((paint.a - 0.75) * 40.0, 2.2) : vec2(1.0, 1.9);
        vec3 p = vec3(paint.rg * pane, 0.0), low = vec3(shop ? -2.0 : -1.3, shop ? -0.55 : -0.8, 0.0), high = vec3(pane.x - low.x, pane.y + 0.45, shop ? 2.6 : 3.4);
        vec3 reach = (mix(low, high, step(0.0, w)) - p) / w;
        float far = min(min(reach.x, reach.y), reach.z), own_ = floor(paint.b * 60.0);
        vec3 q = p + w * far, color, ware = vec3(-1.0); // place on what is for sale (0 to 1), and what it is
        vec3 wall = mix(vec3(0.34, 0.26, 0.18), vec3(0.30, 0.34, 0.30), hash(vec2(own_, 3.0)));
        if (reach.y <= far) color = w.y < 0.0 ? vec3(0.16, 0.10, 0.06) * (0.8 + 0.3 * step(0.08, fract(q.x * 4.0))) : vec3(0.42, 0.40, 0.36);
        else {
            vec2 on = vec2(reach.z <= far ? q.x : q.z + 7.0, q.y + 0.5);
            color = wall * (0.85 + 0.15 * step(0.5, fract(on.x * 3.0)));
            if (shop) {
                vec2 shelf = vec2(0.13 + 0.07 * hash(vec2(own_, 11.0)), 0.32 + 0.1 * hash(vec2(own_, 12.0)));
                vec2 cell = floor(on / shelf), in_ = fract(on / shelf);
                float chance = hash(cell + own_);
                color = vec3(0.12, 0.075, 0.045);
                if (in_.y < 0.07) color = vec3(0.3, 0.2, 0.12);
                else if (chance > 0.15 && in_.y < 0.35 + 0.5 * chance && abs(in_.x - 0.5) < 0.42) {
                    ware = vec3((in_.x - 0.08) / 0.84, (in_.y - 0.07) / (0.28 + 0.5 * chance), hash(cell + 0.5));
                    color = mix(mix(vec3(0.45, 0.12, 0.08), vec3(0.1, 0.25, 0.3), hash(cell.yx + own_)), vec3(0.6, 0.5, 0.32), hash(cell * 1.7 + own_)) * (0.75 + 0.4 * in_.x);
                }
            } else if (reach.z <= far && abs(on.x - 0.55) < 0.32 && abs(on.y - 2.0) < 0.24) color = mix(vec3(0.5, 0.44, 0.32), vec3(0.14, 0.2, 0.24), step(abs(on.x - 0.55), 0.26) * step(abs(on.y - 2.0), 0.18));
        }
        float lamp = smoothstep(0.5, 0.8, paint.b);
        vec3 from = vec3(pane.x * 0.5, high.y - 0.4, high.z * 0.5) - q;
        vec3 light = vec3(1.0, 0.74, 0.42) * lamp * 3.2 / (1.0 + dot(from, from)) + (skyLight.rgb + sideLight.rgb) * 0.55 * exp(-q.z * 0.55);
        // What stands or hangs right behind the pane.
        if (shop) {
            // On a board there stand jars and bottles, or what else the shop is for. Upright things are flat, and cloth lies in one row: each is met once.
            float board = w.y < 0.0 ? -p.y / w.y : far, apart = 0.27 + 0.06 * hash(vec2(own_, 13.0)), goods = mod(own_, 5.0);
            vec3 near = (skyLight.rgb + sideLight.rgb) * 0.6;
            if (board * w.z < 0.6 && board < far) {
                // A cloth lies on it, and each thing has its shade around its foot.
                vec2 on = (p + w * board).xz;
                float cell = floor(on.x / apart), round_ = apart * (0.2 + 0.12 * hash(vec2(own_, cell)));
                color = abs(on.y - 0.34) < 0.17 ? mix(vec3(0.34, 0.13, 0.09), vec3(0.13, 0.22, 0.17), step(0.5, hash(vec2(own_, 14.0)))) : vec3(0.25, 0.17, 0.1);
                if (goods > 0.5) color *= 0.45 + 0.55 * smoothstep(0.02, 0.14, abs(on.y - 0.34));
                else if (hash(vec2(cell, own_ + 5.0)) >= 0.2) color *= 0.3 + 0.7 * smoothstep(round_ * 0.8, round_ * 1.55, distance(on, vec2((cell + 0.5) * apart, 0.36)));
                ware.x = -1.0;
                light = near;
                far = board;
            }
            if (goods > 1.5) {
                float hit = 0.32 / w.z, wide = apart * 1.5;
                vec2 on = (p + w * hit).xy;
                float cell = floor(on.x / wide), chance = hash(vec2(cell, own_ + 5.0)), half_ = wide * (0.3 + 0.16 * chance);
                vec2 off = vec2(on.x - (cell + 0.5) * wide, on.y - half_) / half_;
                float rim = goods > 3.5 ? max(abs(off.x) * (0.95 + 0.4 * chance), abs(off.y)) : length(off);
                if (hit < far && rim < 1.0 && chance > 0.12) {
                    float turn = chance * 40.0;
                    // Clocks with their hands, round loaves with a cut, or prints in frames.
                    if (goods < 2.5) {
                        color = rim > 0.8 ? vec3(0.34, 0.22, 0.1) : vec3(0.74, 0.69, 0.56);
                        vec2 long_ = vec2(sin(turn * 12.0), cos(turn * 12.0)), short_ = vec2(sin(turn), cos(turn));
                        float hands = min(abs(off.x * long_.y - off.y * long_.x) + step(dot(off, long_), 0.0) + step(0.66, rim), abs(off.x * short_.y - off.y * short_.x) + step(dot(off, short_), 0.0) + step(0.42, rim));
                        if (hands < 0.055 || (abs(rim - 0.7) < 0.06 && min(abs(off.x), abs(off.y)) < 0.05)) color = vec3(0.07, 0.06, 0.05);
                    } else if (goods < 3.5) color = mix(vec3(0.52, 0.28, 0.1), vec3(0.72, 0.5, 0.26), smoothstep(0.16, 0.02, abs(off.x * 0.8 + off.y * 0.5 + 0.2 * sin(off.y * 3.0 + turn)) * step(rim, 0.8) + step(0.8, rim))) * (1.12 - 0.6 * rim * rim);
                    else {
                        vec3 print = mix(vec3(0.24, 0.34, 0.36), vec3(0.5, 0.3, 0.16), step(off.y, 0.2 * sin(off.x * 3.0 + turn) - 0.1));
                        color = rim > 0.86 ? vec3(0.3, 0.19, 0.08) : rim > 0.62 ? vec3(0.7, 0.65, 0.54) : print * (0.8 + 0.5 * chance);
                    }
                    ware.x = -1.0;
                    light = near + vec3(0.4, 0.3, 0.16) * lamp;
                }
            } else if (goods > 0.5) {
                float tall = 0.16 + 0.14 * hash(vec2(own_, 15.0)), wide = apart * 1.3, front = 0.2 / w.z, lid = w.y < 0.0 ? (tall - p.y) / w.y : far;
                float hit = p.y + w.y * front > tall ? lid : front;
                vec3 on = p + w * hit;
                if (hit < far && on.y > 0.0 && on.z < 0.5) {
                    float cell = floor(on.x / wide), fold = on.y / 0.05 + 0.3 * hash(vec2(cell, own_)), layer = floor(fold);
                    color = mix(mix(vec3(0.62, 0.57, 0.47), vec3(0.2, 0.28, 0.36), hash(vec2(cell, own_ + 2.0))), vec3(0.46, 0.15, 0.13), step(0.62, hash(vec2(cell * 3.0 + layer, own_))));
                    color *= (hit == lid ? 1.05 : 0.55 + 0.5 * sin(3.14 * (fold - layer))) * smoothstep(0.5, 0.46, abs(on.x / wide - cell - 0.5));
                    ware.x = -1.0;
                    light = near + vec3(0.4, 0.3, 0.16) * lamp;
                }
            } else {
                // The ray passes at most a few jars before it is through their row.
                float level = dot(w.xz, w.xz), cell = floor((p.x + w.x * 0.2 / w.z) / apart), first = far;
                int most = p.y + w.y / w.z * (w.y < 0.0 ? 0.48 : 0.2) < 0.42 ? 4 : 0; // none is taller
                for (int i = 0; i < most && first == far; i++, cell += sign(w.x)) {
                    float chance = hash(vec2(cell, own_ + 5.0)), tall = 0.12 + 0.3 * chance * chance, round_ = apart * (0.2 + 0.12 * hash(vec2(own_, cell)));
                    if (chance < 0.2) continue;
                    vec2 off = p.xz - vec2((cell + 0.5) * apart, 0.34);
                    float middle = -dot(off, w.xz) / level, aside = (off.x * w.z - off.y * w.x) * inversesqrt(level);
                    // A bottle is a jar with a thinner one in it, its neck.
                    for (int part = 0; part < (chance > 0.6 ? 2 : 1); part++) {
                        float wide = part == 0 ? round_ : round_ * 0.4, top = chance > 0.6 && part == 0 ? tall * 0.72 : tall;
                        if (abs(aside) >= wide) continue;
                        float half_ = sqrt((wide * wide - aside * aside) / level), lid = w.y < 0.0 ? (top - p.y) / w.y : 0.0, hit = max(middle - half_, lid);
                        if (hit >= first || hit > middle + half_ || p.y + w.y * hit > top + 0.001) continue;
                        first = hit;
                        color = mix(mix(vec3(0.5, 0.38, 0.2), vec3(0.36, 0.08, 0.07), hash(vec2(cell, own_ + 8.0))), vec3(0.09, 0.2, 0.22), step(0.66, hash(vec2(cell + 3.0, own_))));
                        ware = vec3(hit == lid ? -1.0 : 0.5 + 0.5 * aside / wide, (p.y + w.y * hit) / tall, 0.5 + 0.5 * hash(vec2(cell, own_ + 1.0)));
                        light = mix(light, near + vec3(0.5, 0.37, 0.2) * lamp, 0.8);
                    }
                }
            }
        } else {
            vec3 cloth = mix(vec3(0.5, 0.42, 0.3), vec3(0.34, 0.13, 0.09), hash(vec2(own_, 9.0))), day = (skyLight.rgb + sideLight.rgb) * 0.5;
            #ifdef FAST
            vec3 g = p + w * (0.1 / w.z);
            if (abs(g.x - 0.5) - 0.5 + 0.2 + 0.12 * hash(vec2(own_, 2.0)) + 0.06 * g.y > 0.0) {
                // From farther away the folds are finer than a pixel, and would show as slanted stripes.
                color = cloth * (0.7 + 0.3 * clamp(1.5 - 0.1 * distance(eye.xyz, at), 0.0, 1.0) * sin(g.x * 70.0 + 2.0 * sin(g.y * 3.0)));
                light = day + vec3(0.9, 0.6, 0.3) * lamp * 0.8;
            }
            #else
            // Folds stand out from the cloth, and the ray meets the nearest: a few steps find where. Some curtains are tied back.
            float deep = 0.1, wide = 0.0, edge_ = 0.0, turn = 0.0, crest = 0.0, tied = step(0.5, hash(vec2(own_, 4.0)));
            for (int i = 0; i < 4; i++) {
                vec3 g = p + w * (deep / w.z);
                float knot = (g.y - 0.75) * 2.6;
                edge_ = 0.5 - abs(g.x - 0.5);
                wide = 0.2 + 0.12 * hash(vec2(own_, 2.0)) + 0.06 * g.y - tied * 0.16 / (1.0 + knot * knot);
                turn = edge_ / wide * 21.0 + 1.4 * sin(edge_ / wide * 8.0 + own_) + 0.5 * sin(g.y * 2.3 + own_);
                crest = 0.5 + 0.5 * sin(turn);
                deep = 0.11 - 0.04 * crest;
            }
            if (edge_ < wide) {
                // One flank of each fold looks to the light, and little of it gets in between two.
                float near = 1.0 - smoothstep(14.0, 34.0, distance(eye.xyz, at)), flank = 0.5 + 0.5 * near * cos(turn + 0.5);
                crest = mix(0.5, crest, near);
                color = cloth * (wide - edge_ < 0.012 ? 1.2 : 1.0);
                light = (day * (0.5 + 0.9 * flank) + vec3(0.9, 0.6, 0.3) * lamp * (1.1 - 0.5 * flank)) * (0.25 + 0.75 * crest);
            }
            #endif
        }
        #ifndef FAST
        if (ware.x >= 0.0) {
            // Tins and jars are round, boxes aren't; most have a label, and all a lid.
            vec2 off = abs(ware.xy - vec2(0.5, 0.44));
            float print = 0.6 * (1.0 - smoothstep(3.0, 9.0, distance(eye.xyz, at))) * step(0.55, fract(ware.y * 17.0)) * step(off.x, 0.27) * step(0.3, hash(floor(ware.xy * vec2(9.0, 17.0)) + ware.z));
            if (ware.z > 0.25 && off.x < 0.5 - 0.3 * fract(ware.z * 7.0) && off.y < 0.12 + 0.14 * fract(ware.z * 13.0)) color = mix(vec3(0.62, 0.56, 0.44), color.brg, 0.5 * step(0.6, ware.z)) * (1.0 - print);
            color *= (ware.y > 0.87 ? 0.6 : 1.0) * (ware.z > 0.5 ? 1.2 - 3.2 * (ware.x - 0.4) * (ware.x - 0.4) : 1.0 - 0.25 * step(0.9, ware.x));
        }
        #endif
        s.color = vec3(0.01);
        s.glow = color * light;
        s.alpha = 1.0;
        """) { Merges = true };

    public enum Goods { Jars, Cloth, Clocks, Loaves, Prints }

    public static Material Panes => field ??= new Material("Glass panes") { Color = Color.White, Smoothness = 0.88f, Effect = Seen };

    private static readonly Mesh Pane = new Mesh
    {
        Name = "Pane", Positions = [Vector3.Zero, Vector3.UnitY, new(1f, 1f, 0f), Vector3.UnitX], Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ],
        Coordinates = [Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX], Colors = [new Color(0f, 0f, 1f).ToBytes(), new Color(0f, 1f, 1f).ToBytes(), new Color(1f, 1f, 1f).ToBytes(), new Color(1f, 0f, 1f).ToBytes()], Indices = [0, 1, 2, 0, 2, 3],
    }.Changed();

    /// <summary>A pane in the xy plane for whoever looks along z.</summary>
    /// <param name="who">0 to 1: each looks different, and above 0.85 a lamp is on.</param>
    /// <param name="goods">What stands behind the pane of a shop.</param>
    public static void Add(MeshBuilder panes, float from, float to, float low, float high, bool shop, float who, Goods goods = Goods.Jars)
    {
        // The pane's number also says what is for sale. It is read in linear light, as any colour.
        const int Kinds = 5, Numbers = 60;
        if (shop) who = 1.055f * MathF.Pow(((int)(who * who * Numbers / Kinds) * Kinds + (int)goods + 0.5f) / Numbers, 1f / 2.4f) - 0.055f;
        panes.Painted(new Color(1f, 1f, who, shop ? 0.75f + Math.Min(to - from, 10f) / 40f : 0.4f));
        panes.Push(new Vector3(from, low, -0.012f), scale: new Vector3(to - from, high - low, 1f)).Append(Pane).Pop();
    }
}
