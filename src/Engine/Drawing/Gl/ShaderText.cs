namespace Quellor.Engine;

/// <summary>
/// The shaders. Matrices come as .NET lays them out, so a point is multiplied from the right: <c>matrix * point</c>.
/// The world is lit in linear light; colours arrive in sRGB.
/// </summary>
internal static class ShaderText
{
    /// <summary>Which texture unit each sampler reads.</summary>
    public static readonly (string Name, int Unit)[] Samplers =
    [
        ("surface", 0), ("shadowMap", 1), ("lampData", 2), ("clusters", 3), ("lampList", 4), ("bones", 5), ("picture", 0), ("glow", 6), ("depth", 7),
    ];

    public const string Common = """
        layout(std140) uniform Frame {
            mat4 view;
            mat4 projection;
            mat4 viewProjection;
            mat4 sunMatrix;
            vec4 eye;            // xyz position, w seconds
            vec4 sunWay;         // xyz towards the sun, w shadow strength
            vec4 sunLight;       // rgb linear, w shadow map texel
            vec4 skyLight;       // rgb linear from above
            vec4 sideLight;
            vec4 groundLight;
            vec4 fogColor;       // rgb linear, w 0 none, 1 linear, 2 exponential
            vec4 fogRange;       // x start, y end, z density, w height fall-off
            vec4 skyTop;
            vec4 skyHorizon;     // w clouds
            vec4 skyGround;      // w stars
            vec4 grid;           // cluster counts x, y, z, w near
            vec4 screen;         // width, height, w far/near log scale
            vec4 flags;          // x lamps, y shadows, z linear output, w wetness
        };

        vec3 toLinear(vec3 c) { return c * (c * (c * 0.305306011 + 0.682171111) + 0.012522878); }
        vec3 toSrgb(vec3 c) { c = max(c, vec3(0.0)); return max(1.055 * pow(c, vec3(0.416666667)) - 0.055, vec3(0.0)); }
        float hash(vec2 p) { p = fract(p * vec2(123.34, 456.21)); p += dot(p, p + 45.32); return fract(p.x * p.y); }
        float noise(vec2 p) {
            vec2 i = floor(p), f = fract(p); f = f * f * (3.0 - 2.0 * f);
            return mix(mix(hash(i), hash(i + vec2(1, 0)), f.x), mix(hash(i + vec2(0, 1)), hash(i + vec2(1, 1)), f.x), f.y);
        }

        // The sky without its clouds: also what far things fade into.
        vec3 skyColor(vec3 way) {
            float up = way.y;
            vec3 c = up > 0.0 ? mix(skyHorizon.rgb, skyTop.rgb, pow(min(up * 1.15, 1.0), 0.55)) : mix(skyHorizon.rgb, skyGround.rgb, min(-up * 4.0, 1.0));
            float towards = max(dot(way, sunWay.xyz), 0.0);
            c += sunLight.rgb * (0.10 * pow(towards, 6.0) + 0.16 * pow(towards, 48.0)) * smoothstep(-0.25, 0.1, sunWay.y + 0.2);
            return c;
        }
        vec3 applyFog(vec3 color, vec3 point) {
            if (fogColor.w < 0.5) return color;
            vec3 way = point - eye.xyz; float distance = length(way);
            float amount = fogColor.w < 1.5 ? clamp((distance - fogRange.x) / max(fogRange.y - fogRange.x, 0.001), 0.0, 1.0)
                                            : 1.0 - exp(-pow(distance * fogRange.z, 2.0));
            if (fogRange.w > 0.0) amount *= exp(-max(point.y, 0.0) * fogRange.w);
            vec3 towards = way / max(distance, 0.001);
            float sun = pow(max(dot(towards, sunWay.xyz), 0.0), 8.0);
            return mix(color, fogColor.rgb + sunLight.rgb * sun * 0.12, amount);
        }
        """;

    public const string WorldVertex = """
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec4 normal;
        layout(location = 2) in vec2 coordinate;
        layout(location = 3) in vec4 paint;
        layout(location = 4) in uvec4 boneIndex;
        layout(location = 5) in vec4 boneWeight;
        layout(location = 8) in vec4 row0;
        layout(location = 9) in vec4 row1;
        layout(location = 10) in vec4 row2;
        layout(location = 11) in vec4 tint;
        layout(location = 12) in vec4 shine;   // rgb glow, a smoothness
        layout(location = 13) in vec4 tiling;
        layout(location = 14) in vec4 extra;   // x metal, y first bone, z cut-off, w effect value
        #ifdef SKINNED
        uniform samplerBuffer bones;
        #endif
        out vec3 at; out vec3 facing; out vec2 uv; out vec4 color; out vec4 glowing; out vec4 values;
        void main() {
            vec4 p = vec4(position, 1.0); vec3 n = normal.xyz;
            #ifdef SKINNED
            vec4 a = vec4(0), b = vec4(0), c = vec4(0);
            for (int i = 0; i < 4; i++) {
                float w = boneWeight[i] / dot(boneWeight, vec4(1.0)); int o = (int(extra.y) + int(boneIndex[i])) * 3;
                a += texelFetch(bones, o) * w; b += texelFetch(bones, o + 1) * w; c += texelFetch(bones, o + 2) * w;
            }
            at = vec3(dot(a, p), dot(b, p), dot(c, p)); facing = vec3(dot(a.xyz, n), dot(b.xyz, n), dot(c.xyz, n));
            #else
            at = vec3(dot(row0, p), dot(row1, p), dot(row2, p));
            n /= max(row0.xyz * row0.xyz + row1.xyz * row1.xyz + row2.xyz * row2.xyz, vec3(1e-8)); // uneven scale tilts normals the other way
            facing = vec3(dot(row0.xyz, n), dot(row1.xyz, n), dot(row2.xyz, n));
            #endif
            uv = coordinate * tiling.xy + tiling.zw; color = vec4(toLinear(paint.rgb) * tint.rgb, paint.a * tint.a); glowing = shine; values = extra;
            #ifdef SHADOW
            gl_Position = sunMatrix * vec4(at, 1.0); gl_Position.z = max(gl_Position.z, -gl_Position.w);
            #else
            gl_Position = viewProjection * vec4(at, 1.0);
            #endif
        }
        """;

    public const string ShadowFragment = """
        in vec2 uv; in vec4 color; in vec4 values; uniform sampler2D surface;
        void main() { if (values.z > 0.0 && texture(surface, uv).a * color.a < values.z) discard; }
        """;

    public const string WorldFragment = """
        in vec3 at; in vec3 facing; in vec2 uv; in vec4 color; in vec4 glowing; in vec4 values;
        uniform sampler2D surface; uniform sampler2DShadow shadowMap; uniform samplerBuffer lampData; uniform usamplerBuffer clusters; uniform usamplerBuffer lampList;
        out vec4 result;

        float sunShade(vec3 n) {
            #ifdef NO_SHADOWS
            return 1.0;
            #else
            if (flags.y < 0.5) return 1.0;
            float slope = 1.0 - max(dot(n, sunWay.xyz), 0.0);
            vec4 s = sunMatrix * vec4(at + n * (0.03 + 0.10 * slope), 1.0); vec3 p = s.xyz * 0.5 + 0.5;
            if (any(lessThan(p, vec3(0.0))) || any(greaterThan(p, vec3(1.0)))) return 1.0;
            float texel = sunLight.w; p.z -= 0.0004;
            #ifdef FAST
            return mix(1.0, texture(shadowMap, p), sunWay.w);
            #else
            float turn = hash(gl_FragCoord.xy) * 6.2831; vec2 a = vec2(cos(turn), sin(turn)) * texel, b = vec2(-a.y, a.x);
            float lit = texture(shadowMap, p);
            lit += texture(shadowMap, vec3(p.xy + a * 1.5, p.z)) + texture(shadowMap, vec3(p.xy - a * 1.5, p.z));
            lit += texture(shadowMap, vec3(p.xy + b * 1.5, p.z)) + texture(shadowMap, vec3(p.xy - b * 1.5, p.z));
            return mix(1.0, lit * 0.2, sunWay.w);
            #endif
            #endif
        }

        void main() {
            vec4 base = texture(surface, uv); base.rgb = toLinear(base.rgb); base *= color;
            #ifdef CUTOUT
            if (base.a < values.z) discard;
            #endif
            #ifdef UNLIT
            vec3 light = base.rgb + glowing.rgb;
            #else
            vec3 n = normalize(facing); if (!gl_FrontFacing) n = -n;
            vec3 toEye = normalize(eye.xyz - at);
            float smoothness = glowing.a, metal = values.x;
            float wet = flags.w * smoothstep(0.6, 0.95, n.y) * smoothstep(0.35, 0.75, noise(at.xz * 0.35) * 0.7 + noise(at.xz * 1.3) * 0.3);
            base.rgb *= 1.0 - 0.45 * wet; smoothness = mix(smoothness, 0.92, wet);
            vec3 ambient = n.y > 0.0 ? mix(sideLight.rgb, skyLight.rgb, n.y) : mix(sideLight.rgb, groundLight.rgb, -n.y);
            float shade = sunShade(n), facingSun = max(dot(n, sunWay.xyz), 0.0) * shade;
            vec3 diffuse = ambient + sunLight.rgb * facingSun;
            float power = exp2(2.0 + smoothness * 8.0), strength = (0.04 + 0.5 * metal) * smoothness * smoothness * (power + 2.0) * 0.25;
            vec3 halfway = normalize(sunWay.xyz + toEye);
            vec3 specular = sunLight.rgb * facingSun * pow(max(dot(n, halfway), 0.0), power) * strength;
            float rim = pow(1.0 - max(dot(n, toEye), 0.0), 5.0);
            #ifndef FAST
            vec3 mirrored = skyColor(reflect(-toEye, n));
            specular += mirrored * (0.04 + 0.96 * rim) * smoothness * smoothness * mix(0.8, 1.0, metal);
            #endif
            if (flags.x > 0.5) {
                float ahead = max((view * vec4(at, 1.0)).z, grid.w);
                ivec3 cell = ivec3(gl_FragCoord.xy / screen.xy * grid.xy, log(ahead / grid.w) * screen.w);
                cell = clamp(cell, ivec3(0), ivec3(grid.xyz) - 1);
                uvec4 range = texelFetch(clusters, (cell.z * int(grid.y) + cell.y) * int(grid.x) + cell.x);
                for (uint i = 0u; i < range.y; i++) {
                    int lamp = int(texelFetch(lampList, int(range.x + i)).x) * 3;
                    vec4 place = texelFetch(lampData, lamp), shineOf = texelFetch(lampData, lamp + 1), cone = texelFetch(lampData, lamp + 2);
                    vec3 way = place.xyz - at; float d2 = dot(way, way), reach = place.w, fall = 1.0;
                    if (reach < 0.0) way = place.xyz; // a second sun
                    else {
                        if (d2 > reach * reach) continue;
                        way *= inversesqrt(max(d2, 1e-6));
                        float edge = 1.0 - pow(d2 / (reach * reach), 2.0); fall = edge * edge / (d2 + 0.25);
                    }
                    if (cone.w > -1.5) fall *= smoothstep(cone.w, mix(cone.w, 1.0, 0.35), dot(-way, cone.xyz));
                    float facingLamp = max(dot(n, way), 0.0);
                    diffuse += shineOf.rgb * facingLamp * fall;
                    specular += shineOf.rgb * facingLamp * fall * pow(max(dot(n, normalize(way + toEye)), 0.0), power) * strength;
                }
            }
            vec3 light = base.rgb * (1.0 - 0.85 * metal) * diffuse + specular * mix(vec3(1.0), base.rgb, metal) + glowing.rgb;
            #endif
            #ifdef BLENDED
            result = vec4(applyFog(light, at) * base.a, base.a);
            #ifdef ADDITIVE
            result = vec4(light * base.a * (1.0 - applyFog(vec3(0.0), at).g * 0.5), 0.0);
            #endif
            #else
            result = vec4(applyFog(light, at), 1.0);
            #endif
        }
        """;

    public const string FullVertex = """
        out vec2 uv;
        void main() { uv = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2); gl_Position = vec4(uv * 2.0 - 1.0, 1.0, 1.0); }
        """;

    public const string SkyFragment = """
        in vec2 uv; uniform mat4 inverseView; uniform vec2 lens; out vec4 result;
        void main() {
            vec3 way = normalize((inverseView * vec4((uv * 2.0 - 1.0) * lens, 1.0, 0.0)).xyz);
            vec3 c = skyColor(way);
            if (way.y > 0.01) {
                float cover = skyHorizon.w; vec2 p = way.xz / (way.y + 0.12) * 1.1 + eye.w * 0.003;
                float n = noise(p) * 0.5 + noise(p * 2.3 + 3.1) * 0.28 + noise(p * 5.1 + 7.7) * 0.14 + noise(p * 11.0) * 0.08;
                float cloud = smoothstep(1.0 - cover, 1.25 - cover * 0.6, n + 0.18) * smoothstep(0.01, 0.22, way.y);
                vec3 lit = mix(skyHorizon.rgb * 1.05, sunLight.rgb * 0.35 + skyHorizon.rgb * 0.7, smoothstep(0.35, 0.8, n));
                c = mix(c, lit, cloud * 0.85);
                if (skyGround.w > 0.0) { vec2 g = floor(way.xz / (way.y + 0.4) * 220.0); float s = hash(g); c += vec3(smoothstep(0.9965, 1.0, s)) * skyGround.w * (1.0 - cloud) * smoothstep(0.0, 0.3, way.y); }
            }
            float disc = smoothstep(0.99955, 0.9998, dot(way, sunWay.xyz));
            c += sunLight.rgb * disc * 14.0 * step(0.0, way.y);
            if (fogColor.w > 0.5) c = mix(c, fogColor.rgb + sunLight.rgb * pow(max(dot(way, sunWay.xyz), 0.0), 8.0) * 0.12, exp(-max(way.y, 0.0) * 9.0) * 0.85);
            result = vec4(c, 1.0);
        }
        """;

    public const string BloomFragment = """
        in vec2 uv; uniform sampler2D picture; uniform vec2 texel; uniform float threshold; out vec4 result;
        void main() {
            vec3 c = vec3(0.0);
            for (int y = -1; y <= 1; y += 2) for (int x = -1; x <= 1; x += 2) c += min(texture(picture, uv + vec2(x, y) * texel).rgb, vec3(24.0));
            c *= 0.25; float bright = max(c.r, max(c.g, c.b));
            result = vec4(c * max(bright - threshold, 0.0) / max(bright, 1e-4), 1.0);
        }
        """;

    public const string BlurFragment = """
        in vec2 uv; uniform sampler2D picture; uniform vec2 way; out vec4 result;
        void main() {
            vec3 c = texture(picture, uv).rgb * 0.2270270;
            c += (texture(picture, uv + way * 1.3846154).rgb + texture(picture, uv - way * 1.3846154).rgb) * 0.3162162;
            c += (texture(picture, uv + way * 3.2307692).rgb + texture(picture, uv - way * 3.2307692).rgb) * 0.0702703;
            result = vec4(c, 1.0);
        }
        """;

    public const string PostFragment = """
        in vec2 uv; uniform sampler2D picture; uniform sampler2D glow; uniform sampler2D depth;
        uniform vec4 grade;      // exposure factor, contrast, saturation, bloom
        uniform vec4 filterColor; // rgb, w chromatic aberration
        uniform vec4 vignette;   // rgb colour, w strength
        uniform vec4 film;       // grain, seed, vignette smoothness, keep opacity
        uniform vec4 focus;      // start, end, radius, near
        uniform vec4 shadowTint; uniform vec4 highlightTint;
        out vec4 result;
        vec3 curve(vec3 x) { return clamp((x * (2.51 * x + 0.03)) / (x * (2.43 * x + 0.59) + 0.14), 0.0, 1.0); }
        void main() {
            vec2 off = uv - 0.5; vec3 c; float alpha = texture(picture, uv).a;
            if (filterColor.w > 0.001) {
                vec2 split = off * filterColor.w * 0.02 * dot(off, off) * 4.0;
                c = vec3(texture(picture, uv + split).r, texture(picture, uv).g, texture(picture, uv - split).b);
            } else c = texture(picture, uv).rgb;
            if (film.w > 0.5) c /= max(alpha, 0.004);
            if (focus.z > 0.001) {
                float z = texture(depth, uv).r; float d = focus.w / max(1.0 - z, 1e-5);
                float r = clamp((d - focus.x) / max(focus.y - focus.x, 0.01), 0.0, 1.0) * focus.z;
                vec3 sum = c; vec2 pixel = r / screen.xy * 5.0;
                for (int i = 0; i < 12; i++) { float a = float(i) * 2.39996, l = sqrt((float(i) + 0.5) / 12.0); sum += texture(picture, uv + vec2(cos(a), sin(a)) * l * pixel).rgb; }
                c = sum / 13.0;
            }
            c += texture(glow, uv).rgb * grade.w;
            c *= grade.x * filterColor.rgb;
            c = curve(c * 0.9);
            float luma = dot(c, vec3(0.2126, 0.7152, 0.0722));
            c = mix(vec3(luma), c, grade.z);
            c += shadowTint.rgb * (1.0 - luma) * (1.0 - luma) * 0.25 + highlightTint.rgb * luma * luma * 0.25;
            c = toSrgb(c);
            c = clamp((c - 0.42) * grade.y + 0.42, 0.0, 1.0);
            float edge = smoothstep(0.75 - film.z * 0.5, 1.15, length(off * vec2(1.15, 1.0)) * 1.6);
            c = mix(c, vignette.rgb, edge * vignette.w);
            c += (hash(gl_FragCoord.xy * 0.731 + film.y) - 0.5) * film.x * 0.12 * (1.0 - luma * 0.6);
            c += (hash(gl_FragCoord.xy + 0.37) - 0.5) / 255.0;
            result = film.w > 0.5 ? vec4(c * alpha, alpha) : vec4(c, 1.0);
        }
        """;

    /// <summary>Softens the steps along edges, which it finds by brightness.</summary>
    public const string SmoothFragment = """
        in vec2 uv; uniform sampler2D picture; uniform vec2 texel; out vec4 result;
        float luma(vec3 c) { return dot(c, vec3(0.299, 0.587, 0.114)); }
        void main() {
            vec4 middle = texture(picture, uv); float m = luma(middle.rgb);
            float nw = luma(texture(picture, uv + vec2(-1, -1) * texel).rgb), ne = luma(texture(picture, uv + vec2(1, -1) * texel).rgb);
            float sw = luma(texture(picture, uv + vec2(-1, 1) * texel).rgb), se = luma(texture(picture, uv + vec2(1, 1) * texel).rgb);
            float low = min(m, min(min(nw, ne), min(sw, se))), high = max(m, max(max(nw, ne), max(sw, se)));
            if (high - low < max(0.045, high * 0.10)) { result = middle; return; }
            vec2 way = vec2(-((nw + ne) - (sw + se)), (nw + sw) - (ne + se));
            float scale = 1.0 / (min(abs(way.x), abs(way.y)) + max((nw + ne + sw + se) * 0.03125, 0.0078125));
            way = clamp(way * scale, -6.0, 6.0) * texel;
            vec3 near = 0.5 * (texture(picture, uv + way * (1.0 / 3.0 - 0.5)).rgb + texture(picture, uv + way * (2.0 / 3.0 - 0.5)).rgb);
            vec3 wide = near * 0.5 + 0.25 * (texture(picture, uv - way * 0.5).rgb + texture(picture, uv + way * 0.5).rgb);
            float l = luma(wide); result = vec4(l < low || l > high ? near : wide, middle.a);
        }
        """;

    public const string CopyFragment = """
        in vec2 uv; uniform sampler2D picture; out vec4 result;
        void main() { result = texture(picture, uv); }
        """;

    public const string CanvasVertex = """
        layout(location = 0) in vec2 position; layout(location = 1) in vec2 coordinate; layout(location = 2) in vec4 paint;
        uniform vec4 size; uniform mat4 placing; uniform float world; out vec2 uv; out vec4 color;
        void main() {
            uv = coordinate; color = vec4(paint.rgb * paint.a, paint.a);
            if (world > 0.5) gl_Position = viewProjection * (placing * vec4(position, 0.0, 1.0));
            else gl_Position = vec4(position * size.xy + size.zw, 0.0, 1.0);
        }
        """;

    /// <summary>Colours stay in sRGB and are premultiplied; glyph textures carry only coverage.</summary>
    public const string CanvasFragment = """
        in vec2 uv; in vec4 color; uniform sampler2D picture; uniform float mode; out vec4 result;
        void main() {
            vec4 t = texture(picture, uv);
            if (mode > 1.5) result = t * color.a * vec4(color.rgb / max(color.a, 1e-4), 1.0);
            else if (mode > 0.5) result = color * t.r;
            else result = vec4(t.rgb * t.a, t.a) * color;
        }
        """;

    public const string ParticleVertex = """
        layout(location = 0) in vec2 corner;
        layout(location = 8) in vec4 place;     // xyz, w turn
        layout(location = 9) in vec4 size;      // x, y, z sheet tile, w tiles a side
        layout(location = 10) in vec4 stretch;  // xyz axis (length 0: faces the camera), w lit
        layout(location = 11) in vec4 tint;     // premultiplied later; w opacity
        layout(location = 12) in vec4 kind;     // x additive, y soft distance, z flat, w glow
        out vec2 uv; out vec4 color; out vec3 at; out vec4 look; out vec2 round;
        void main() {
            vec3 right = vec3(view[0][0], view[1][0], view[2][0]), up = vec3(view[0][1], view[1][1], view[2][1]); vec2 c = corner;
            if (kind.z > 0.5) { up = normalize(stretch.xyz); right = normalize(abs(up.y) > 0.99 ? vec3(1, 0, 0) : cross(vec3(0, 1, 0), up)); vec3 f = cross(up, right); up = f; }
            else if (dot(stretch.xyz, stretch.xyz) > 1e-6) { vec3 toEye = normalize(eye.xyz - place.xyz); up = normalize(stretch.xyz); right = normalize(cross(up, toEye) + vec3(1e-5)); }
            float s = sin(place.w), o = cos(place.w); vec2 turned = vec2(c.x * o - c.y * s, c.x * s + c.y * o) * size.xy;
            at = place.xyz + right * turned.x + up * turned.y;
            float tile = size.z, side = max(size.w, 1.0); uv = (c + 0.5 + vec2(mod(tile, side), floor(tile / side))) / side;
            round = c * 2.0; color = tint; look = vec4(kind.x, kind.y, stretch.w, kind.w);
            gl_Position = viewProjection * vec4(at, 1.0);
        }
        """;

    public const string ParticleFragment = """
        in vec2 uv; in vec4 color; in vec3 at; in vec4 look; in vec2 round; uniform sampler2D surface; uniform sampler2D depth; uniform vec2 lens; out vec4 result;
        void main() {
            vec4 t = texture(surface, uv); float a = t.a * color.a; vec3 c = toLinear(t.rgb) * color.rgb;
            if (look.y > 0.0) {
                float z = texelFetch(depth, ivec2(gl_FragCoord.xy), 0).r, own = gl_FragCoord.z;
                float behind = lens.x / max(1.0 - z, 1e-6), mine = lens.x / max(1.0 - own, 1e-6);
                a *= clamp((behind - mine) / look.y, 0.0, 1.0);
            }
            if (look.z > 0.0) {
                vec3 n = normalize(vec3(round, sqrt(max(0.05, 1.0 - dot(round, round))))); vec3 w = transpose(mat3(view)) * vec3(n.xy, n.z * -1.0);
                vec3 light = mix(groundLight.rgb, skyLight.rgb, w.y * 0.5 + 0.5) + sideLight.rgb * 0.3 + sunLight.rgb * (0.25 + 0.45 * max(dot(w, sunWay.xyz), 0.0));
                c *= mix(vec3(1.0), light, look.z);
            }
            c *= 1.0 + look.w;
            c = applyFog(c, at);
            result = vec4(c * a, a * (1.0 - look.x));
        }
        """;
}
