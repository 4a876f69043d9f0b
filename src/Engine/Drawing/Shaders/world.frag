#include frame.glsl
#include pictures.glsl
#include numbers.glsl
#include light.glsl

in vec3 at;
in vec3 facing;
in vec2 uv;
in vec2 metres;
centroid in vec4 paint;
#ifdef PLAIN
const vec4 shining = vec4(0.0);
const vec2 more = vec2(0.0);
#else
flat in vec4 shining;
flat in vec2 more;
#endif
out vec4 result;

uniform float relief;       // metres between the lowest and highest place of the texture, which its opacity tells
uniform float loose;        // 1 when the texture may be shifted here and there, so that its repeats don't show
uniform float softness;
#ifdef FEW_LAMPS
uniform vec4 nearLamps[9];  // three times place and 1 / range to the fourth, colour, cone
#endif
uniform float grain;        // how plainly surfaces show what is finer than their own picture

struct Surface {
    vec3 color;
    float alpha;
    vec3 glow;
    vec3 normal;
    float smoothness;
    float metal;
    float haze;
};

#ifdef GRAIN
// How the ground differs from place to place, 0 to 1: patches some ten metres wide, whose edges are frayed down to a hand's breadth.
float patches(vec2 place) {
    return 0.6 * texture(grainMap, place * 0.019).a + 0.4 * texture(grainMap, place.yx * 0.053 + 0.4).a;
}
#endif

#pragma effect

#ifdef SLANTED
// A pixel covers a long strip of the ground. Drivers that look only once for it take a blur as wide as the strip is long: here they look along it.
vec4 lookUp(sampler2D picture, vec2 place, vec2 overX, vec2 overY) {
    bool alongX = dot(overX, overX) > dot(overY, overY);
    vec2 strip = alongX ? overX : overY;
    float squared = max(dot(strip, strip), 1e-12), across = abs(overX.x * overY.y - overX.y * overY.x);
    float looks = clamp(ceil(squared / max(across, 1e-12) - 0.3), 1.0, 6.0);
    vec2 part = strip / looks, aside = vec2(-strip.y, strip.x) * (across / squared);
    vec4 sum = vec4(0.0);
    for (float i = 0.5; i < looks; i += 1.0) sum += textureGrad(picture, place + part * i - strip * 0.5, part, aside);
    return sum / looks;
}
#else
#define lookUp textureGrad
#endif

vec4 texelAt(vec2 place, float shifted, vec2 overX, vec2 overY) {
    #ifdef FAST
    return texture(surfaceTexture, place, min(more.x, 0.35) * 2.0); // ribs of metal walls would flicker in large pixels
    #else
    #ifndef SLANTED
    if (loose < 0.5) return texture(surfaceTexture, place);
    #endif
    // Most places show only one of the two, and looking up both would take twice as long.
    if (shifted <= 0.0) return lookUp(surfaceTexture, place, overX, overY);
    // Not stretched upright, and shifted by three fifths: the joints of five boards one above another run on.
    vec2 wider = vec2(0.87, 1.0);
    vec4 other = lookUp(surfaceTexture, place * wider + vec2(0.37, 0.6), overX * wider, overY * wider);
    if (shifted >= 1.0) return other;
    // Between them the higher one shows, as stones lie in sand: both at once would be a net of two patterns.
    vec4 first = lookUp(surfaceTexture, place, overX, overY);
    float lead = shifted * 2.0 - 1.0;
    return mix(first, other, clamp(0.5 + 4.0 * (lead + 2.0 * (other.a - first.a) * (1.0 - abs(lead))), 0.0, 1.0));
    #endif
}

// From very near, heights are compared over whole texels: between two pixels they rise in steps, which would show as fine stripes.
float pixelsApart(vec2 over) {
    float texels = max(length(over * vec2(textureSize(surfaceTexture, 0))), 0.01);
    return max(1.0, (texels + 0.2) / (texels * texels));
}

// Tilts the normal by what the surface rises from pixel to pixel, in metres.
vec3 tilted(vec3 normal, float riseX, float riseY) {
    vec3 acrossX = dFdx(at), acrossY = dFdy(at), r1 = cross(acrossY, normal), r2 = cross(normal, acrossX);
    float area = dot(acrossX, r1);
    return normalize(abs(area) * normal - sign(area) * (riseX * r1 + riseY * r2));
}

// Tilts the normal along the slopes of the texture's heights.
vec3 carve(vec3 normal, float here, float shifted, vec2 overX, vec2 overY) {
    float apartX = pixelsApart(overX), apartY = pixelsApart(overY);
    float slopeX = (texelAt(uv + overX * apartX, shifted, overX, overY).a - here) / apartX, slopeY = (texelAt(uv + overY * apartY, shifted, overX, overY).a - here) / apartY;
    // Flanks of metal ribs are as wide as two fingers: where a pixel is wider, each would shine or not as one walks by.
    float pixel = max(length(dFdx(metres)), length(dFdy(metres))) * 50.0, deep = more.x > 0.2 ? relief / (1.0 + pixel * pixel) : relief;
    return tilted(normal, deep * slopeX, deep * slopeY);
}

#ifdef GRAIN
// Rock breaks on a small scale as it does on a large one: its own relief once more, five times finer, for whoever stands before it.
void chip(inout Surface s, vec2 overX, vec2 overY) {
    const mat2 finer = mat2(4.7, 1.1, -1.1, 4.7);
    float close = 1.0 - smoothstep(4.0, 9.0, distance(eye.xyz, at)), riseX = 0.0, riseY = 0.0;
    if (close > 0.0) {
        vec2 place = finer * uv, acrossX = finer * overX, acrossY = finer * overY, texels = vec2(textureSize(surfaceTexture, 0));
        float apartX = pixelsApart(acrossX), apartY = pixelsApart(acrossY), deep = relief * 0.1 * close;
        float blur = 0.5 * log2(max(length(acrossX * texels) * length(acrossY * texels), 1e-6)); // looking along slanted strips would cost three times as much
        float here = textureLod(surfaceTexture, place, blur).a;
        riseX = deep * (textureLod(surfaceTexture, place + acrossX * apartX, blur).a - here) / apartX;
        riseY = deep * (textureLod(surfaceTexture, place + acrossY * apartY, blur).a - here) / apartY;
    }
    s.normal = tilted(s.normal, riseX, riseY);
}
#endif

// Tilts the normal along slopes in metres a metre of the texture's own directions.
vec3 carveFine(vec3 normal, vec2 slope) {
    return tilted(normal, dot(slope, dFdx(metres)), dot(slope, dFdy(metres)));
}

// What of a light glances off towards the eye: little from straight ahead, much at low angles, where rough things stand in their own light.
vec3 glanceOf(Surface s, vec3 way, vec3 toEye, vec3 mirror, float power) {
    vec3 middle = normalize(way + toEye);
    float across = max(dot(way, middle), 0.2), low = 1.0 - across, low2 = low * low;
    return (mirror + (1.0 - mirror) * low2 * low2 * low * s.smoothness) * pow(max(dot(s.normal, middle), 0.0), power) * (power + 2.0) * 0.125 / mix(across * across, 1.0, 2.0 / (power + 2.0));
}

// Light from within the surface; what only glances off it comes apart, as it shows on clear glass too.
vec3 lit(Surface s, out vec3 specular) {
    vec3 toEye = normalize(eye.xyz - at);
    float open = openSky(at, s.normal);
    #ifndef FAST
    float gleam = 0.0, film = 1.0;
    #ifndef SKINNED // water runs off gloves and shoulders, and would make chrome of them
    if (flags.w > 0.0) {
        // Rain darkens the ground, and stands in its hollows as puddles.
        vec3 even = normalize(facing);
        float damp = flags.w * smoothstep(0.8, 0.97, even.y) * smoothstep(0.15, 0.4, open) * (1.0 - smoothstep(50.0, 80.0, distance(eye.xyz, at)));
        #ifdef BLENDED
        film = mix(1.0, s.alpha, damp); // cracks and stains have clear rims, where the ground below shines already
        #endif
        float puddle = damp > 0.0 ? damp * smoothstep(0.95, 0.99, even.y) * smoothstep(0.5, 0.68, noise(at.xz * 0.35) * 0.65 + noise(at.xz * 1.1) * 0.35) : 0.0;
        s.color *= 1.0 - 0.4 * damp;
        s.smoothness = max(s.smoothness, 0.55 * damp + 0.4 * puddle);
        s.normal = normalize(mix(s.normal, even, max(puddle, 0.7 * damp))); // a film lies over the grain, or it would glitter like hammered metal
        gleam = max(0.22 * damp, puddle);
    }
    #endif
    #endif
    float inside = skyLight.w;
    #ifndef FAST
    // Rooms are brighter beside doors and windows, and on what faces them.
    if (dayStart.w > 0.5 && open < 0.99) {
        vec4 day = texture(daylight, (at + normalize(facing) * 0.7 - dayStart.xyz) / daySize.xyz + 0.5 / vec3(textureSize(daylight, 0)));
        float comes = max(day.a + 2.0 * dot((day.rgb - 0.50196) * 1.00392, s.normal), 0.0);
        inside *= clamp(pow(comes * 7.0, 1.25), 0.74, 3.2);
    }
    #endif
    vec3 diffuse = ambientLight(s.normal, open, inside);
    specular = vec3(0.0);
    #ifdef SKINNED
    // Bodies catch some light along their edges, so that they stand out from what is behind them. In dim places it doesn't fade with the rest, and from close by
    // it would look like wax. From afar it is a plain outline around a darker figure: one of both shows before any wall. Only bands and flags keep their colours there.
    float away = distance(eye.xyz, at), far = smoothstep(10.0, 26.0, away);
    float edge = 1.0 - abs(dot(normalize(facing), toEye)), brightest = max(max(s.color.r, s.color.g), max(s.color.b, 0.01));
    float vivid = far * smoothstep(0.5, 0.8, 1.0 - min(s.color.r, min(s.color.g, s.color.b)) / brightest);
    #ifndef FAST
    // Only where it turns away from the eye, not all along a thigh or a forearm that points at it: those would lose their own colour.
    vec3 step_ = dFdx(at) - toEye * dot(dFdx(at), toEye);
    edge *= mix(mix(0.55, 1.0, smoothstep(3.0, 12.0, length(vec2(dFdx(edge), dFdy(edge))) / max(length(step_), 1e-4))), 1.0, far);
    #endif
    vec3 edgeLight = skyLight.rgb + sideLight.rgb;
    edgeLight *= max(1.0, 0.38 / max(dot(edgeLight, vec3(0.3, 0.5, 0.2)), 0.05)) * mix(vec3(1.0), s.color / brightest, vivid);
    s.glow += edgeLight * (0.35 + 0.25 * s.normal.y) * mix(edge * edge * mix(edge, 1.0, 0.25) * mix(0.10, 0.65, smoothstep(1.0, 6.0, away)), 1.1 * smoothstep(0.15, 0.6, edge), far);
    s.color *= mix(1.0, 0.5 + 0.9 * max(s.normal.y, 0.0), far * (1.0 - vivid));
    #endif
    #if defined(HIGHLIGHTS) || !defined(FAST)
    vec3 mirror = mix(vec3(0.04), s.color, s.metal) * min(s.smoothness * 2.5, 1.0);
    float power = exp2(2.0 + s.smoothness * 8.0);
    #ifdef BLENDED
    if (s.smoothness > 0.92) { power *= 8.0; mirror *= 0.05; } // a pane shows the lamp itself, not a blur
    #endif
    #endif
    float facingSun = max(dot(s.normal, sunWay.xyz), 0.0) * sunsOnLayer.x;
    if (facingSun > 0.0) {
        #ifdef FAST
        facingSun *= sunShade(at, s.normal);
        #else
        vec3 even = normalize(facing); // relief would fray the edges of shadows
        #ifdef SOLID
        if (!gl_FrontFacing) even = -even; // the edges of steep relief may look back into their wall
        #else
        if (dot(even, s.normal) < 0.0) even = -even; // leaves have the same light on both sides
        #endif
        // Nor do its edges catch a sun that stands behind the wall.
        facingSun *= sunShade(at, even) * clamp(dot(even, sunWay.xyz) * 12.0, 0.0, 1.0);
        #endif
    }
    diffuse += sunLight.rgb * facingSun;
    #ifdef HIGHLIGHTS
    if (facingSun > 0.0) specular += sunLight.rgb * facingSun * glanceOf(s, sunWay.xyz, toEye, mirror, power);
    #endif
    float facingFill = max(dot(s.normal, fillWay.xyz), 0.0) * sunsOnLayer.y;
    #ifndef FAST
    facingFill *= mix(inside, 1.0, open);
    #endif
    diffuse += fillLight.rgb * facingFill;
    #ifdef HIGHLIGHTS
    // It stands for what comes back from all around: at low angles it doesn't flare up, which would draw bright lines along thin edges.
    if (facingFill > 0.0) specular += fillLight.rgb * mirror * (facingFill * open * pow(max(dot(s.normal, normalize(fillWay.xyz + toEye)), 0.0), power) * (power + 2.0) * 0.125);
    #endif
    #ifdef BLENDED
    vec3 withoutLamps = specular;
    #endif
    #ifdef LAMPS
    if (flags.x > 0.5) {
        uvec2 near = lampsNear(gl_FragCoord.xy, (view * vec4(at, 1.0)).z);
        uint i = 0u;
        // Drivers without a graphics processor go round once more after the last one, unless they are asked at the end.
        do {
            vec3 color;
            vec4 lamp = lampReach(int(texelFetch(lampList, int(near.x + i)).x) * 4, at, color);
            float facingLamp = dot(s.normal, lamp.xyz) * lamp.w;
            if (facingLamp > 0.0 && i < near.y) {
                diffuse += color * facingLamp;
                #ifdef HIGHLIGHTS
                specular += color * facingLamp * glanceOf(s, lamp.xyz, toEye, mirror, power);
                #endif
            }
        } while (++i < near.y);
    }
    #endif
    #ifdef FEW_LAMPS
    for (int i = 0; i < 3; i++) {
        vec3 way = nearLamps[i * 3].xyz - at;
        float squared = dot(way, way), edge = max(1.0 - squared * squared * nearLamps[i * 3].w, 0.0);
        way *= inversesqrt(max(squared, 1e-6));
        float cone = clamp(dot(way, nearLamps[i * 3 + 2].xyz) + nearLamps[i * 3 + 2].w, 0.0, 1.0);
        vec3 light = nearLamps[i * 3 + 1].rgb * (max(dot(s.normal, way), 0.0) * edge * edge * cone * cone * (3.0 - 2.0 * cone) / (squared + 0.12));
        diffuse += light;
        #ifdef HIGHLIGHTS
        specular += light * glanceOf(s, way, toEye, mirror, power);
        #endif
    }
    #endif
    #ifdef BLENDED
    // Lamps behind whoever looks out would hang before the window as balls of light.
    if (s.smoothness > 0.92 && s.alpha < 0.5) specular = withoutLamps;
    #endif
    #if !defined(FAST) && !defined(CUTOUT)
    // What of its relief turns away from the eye is hidden behind the rest: it mirrors little more than an even surface would.
    float grazing = 1.0 - max(dot(s.normal, toEye), 0.6 * abs(dot(normalize(facing), toEye)));
    float rim = grazing * grazing; rim *= rim * grazing;
    vec3 mirrored = reflect(-toEye, s.normal);
    vec3 around = mix(ambientLight(mirrored, open, inside), skyColor(mirrored) * mix(inside, 1.0, open), s.smoothness);
    diffuse *= 1.0 - 0.5 * rim * s.smoothness;
    specular += around * (mirror + (1.0 - mirror) * rim * s.smoothness) * mix(s.smoothness * s.smoothness, 1.0, s.metal);
    if (gleam > 0.02 && flags.x > 0.5 && mirrored.y > 0.0) {
        // Two sizes of waves that run askew to each other: one alone shows as a chequered floor.
        float wave = noise(mat2(5.2, 3.1, -3.1, 5.2) * at.xz + seconds * 2.3), askew = noise(mat2(6.4, -9.7, 9.7, 6.4) * at.xz - seconds * 1.9);
        vec2 ripple = vec2(wave + askew - 1.0, wave - askew) * 0.7;
        specular += mirroredLamps(at, normalize(mirrored + vec3(ripple.x, 0.0, ripple.y) * 0.05)) * gleam * (0.25 + 0.75 * rim);
    }
    #else
    diffuse += s.metal * 0.3;
    #endif
    #ifdef SKINNED
    // From afar a body in the shade of a gate would be a dark spot in a dark place: it never gets much less light than the open ground.
    float visible = 0.5 + 0.5 * dot(skyLight.rgb + sideLight.rgb, vec3(0.3, 0.5, 0.2));
    diffuse += smoothstep(5.0, 22.0, away) * max(visible - dot(diffuse, vec3(0.3, 0.5, 0.2)), 0.0) * vec3(1.0, 0.97, 0.9);
    #endif
    #ifndef FAST
    // Eyes get used to a dark wall that they stand before, and to whoever is in the room with them.
    vec3 outside = skyLight.rgb + sideLight.rgb;
    float least = 0.02 + 0.75 * dot(outside, vec3(0.3, 0.5, 0.2)) * mix(clamp(0.9 * inside / skyLight.w, 0.3, 1.0), 1.0, open), near = 1.0 - smoothstep(1.5, 7.0, distance(eye.xyz, at));
    #ifdef SKINNED
    near = 1.0 - smoothstep(5.0, 22.0, away);
    least *= 2.0;
    #endif
    diffuse += near * max(least - dot(diffuse, vec3(0.3, 0.5, 0.2)), 0.0) * (0.5 + 0.5 * outside / max(dot(outside, vec3(0.3, 0.5, 0.2)), 0.01));
    #endif
    #if defined(BLENDED) && !defined(FAST)
    specular *= film;
    #endif
    #ifdef HIGHLIGHTS
    specular = min(specular, vec3(5.0)); // brighter still, and the glare around them would swallow the water or the road
    #endif
    return s.color * (1.0 - 0.85 * s.metal) * diffuse + s.glow;
}

void main() {
    #ifdef FAST
    float shifted = 0.0;
    #else
    float shifted = loose < 0.5 ? 0.0 : smoothstep(0.42, 0.58, noise(uv * 0.8));
    #endif
    vec2 overX = dFdx(uv), overY = dFdy(uv);
    vec4 texel = texelAt(uv, shifted, overX, overY);
    Surface s;
    s.color = toLinear(texel.rgb) * paint.rgb;
    s.alpha = paint.a;
    s.glow = shining.rgb * toLinear(texel.rgb);
    s.normal = normalize(facing);
    s.smoothness = shining.a;
    s.metal = more.x;
    s.haze = 1.0;
    if (!gl_FrontFacing) s.normal = -s.normal;
    #ifdef SOLID
    #ifndef FAST
    if (relief > 0.0) s.normal = carve(s.normal, texel.a, shifted, overX, overY);
    #ifdef GRAIN
    if (relief > 0.001) { // guns and hands are finer than this
        float hard = smoothstep(0.28, 0.42, s.smoothness); // metal has scratches, but no grit
        if (relief > 0.06) { // nothing but rock is so deep
            chip(s, overX, overY);
            hard = 0.4;
        }
        #ifdef SLANTED
        vec3 fine = lookUp(grainMap, metres * 1.25, dFdx(metres) * 1.25, dFdy(metres) * 1.25).rgb - 0.5;
        #else
        vec3 fine = texture(grainMap, metres * 1.25).rgb - 0.5;
        #endif
        // Dirt runs down walls, and lies on the ground in patches.
        bool wall = abs(facing.y) < 0.6;
        vec2 patches = wall ? metres * vec2(0.31, 0.04) : mat2(0.10, 0.05, -0.05, 0.10) * metres;
        // Two sizes together: one alone would show the same stains every few metres. Down a wall they are thin runs, more of them in some places than in others.
        float clean = 0.5 + 0.8 * (texture(grainMap, patches).a + texture(grainMap, wall ? metres * vec2(0.113, 0.083) + 0.37 : patches * vec2(0.618, 0.73) + 0.37).a - 1.0);
        float dirty = grain * smoothstep(0.62, 0.08, clean);
        s.color *= max(1.0 + grain * (fine.r * mix(0.9, 0.45, hard) + 0.1 * (clean - 0.5)), 0.2) * mix(vec3(1.0), vec3(0.66, 0.61, 0.55), dirty * 0.4);
        s.smoothness *= 1.0 - (wall ? 0.25 : 0.45) * dirty;
        s.normal = carveFine(s.normal, fine.gb * grain * mix(0.9, 0.1, hard));
    }
    #endif
    #endif
    #else
    s.alpha *= texel.a;
    #endif
    #ifdef HAS_SURFACE
    surface(s);
    #endif
    #ifdef CUTOUT
    if (s.alpha < 0.5) discard;
    #endif
    vec3 glance = vec3(0.0);
    #ifdef UNLIT
    vec3 light = s.color + s.glow;
    #else
    #ifdef BLENDED
    // Glass lets light through instead of scattering it, and its far side mirrors nothing more.
    float clear = smoothstep(0.7, 0.95, s.smoothness);
    s.color *= 1.0 - 0.96 * clear;
    #endif
    vec3 light = lit(s, glance);
    #ifdef BLENDED
    if (!gl_FrontFacing) glance *= 1.0 - clear;
    #endif
    #endif
    #ifdef BLENDED
    if (softness > 0.0) {
        float gap = metresAhead(texelFetch(depth, ivec2(gl_FragCoord.xy), 0).r) - (view * vec4(at, 1.0)).z;
        s.alpha *= clamp(gap / softness, 0.0, 1.0);
    }
    #endif
    vec4 fog = fogAt(at);
    fog.a *= s.haze;
    #ifdef SKINNED
    fog.a *= mix(0.4, 1.0, smoothstep(0.3, 0.8, fog.a)); // thin haze hides nobody
    #endif
    #if defined(ADDITIVE)
    result = vec4((light * s.alpha + glance) * (1.0 - fog.a), 0.0);
    #elif defined(MULTIPLY)
    // Blended as 2 x this x what is there: 0.5 changes nothing.
    result = vec4(mix(vec3(0.5), 0.5 * pow(max(texel.rgb * 2.0, 0.0), vec3(2.2)) * paint.rgb, s.alpha * (1.0 - fog.a)), 1.0);
    #elif defined(BLENDED)
    result = vec4(mix(light, fog.rgb, fog.a) * s.alpha + glance * (1.0 - fog.a), s.alpha);
    #else
    result = vec4(mix(light + glance, fog.rgb, fog.a), 1.0);
    #endif
}
