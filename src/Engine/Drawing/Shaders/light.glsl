// Sun, open sky and lamps at a point of the world.

uniform int layer;
uniform vec2 sunsOnLayer;   // 1 where the sun lights what is drawn, and the same for the second one

bool within(vec3 p, float border) { return all(greaterThan(p, vec3(border))) && all(lessThan(p, vec3(1.0 - border))); }

#ifdef FAST
// Each of the four texels around is compared with how deep the surface itself lies there: with one depth for all, shadows of what stands close before a wall
// would be saw-toothed. It lies deeper by this much one texel on, but nowhere deeper than here: before the foot of a wall lies the ground, not more wall.
float hardShadow(vec3 p, vec2 deeper) {
    vec2 at = p.xy / sunLight.w - 0.5, corner = floor(at), part = at - corner;
    ivec2 texel = ivec2(corner);
    vec4 nearest = vec4(texelFetch(shadowFar, texel, 0).r, texelFetch(shadowFar, texel + ivec2(1, 0), 0).r,
        texelFetch(shadowFar, texel + ivec2(0, 1), 0).r, texelFetch(shadowFar, texel + ivec2(1, 1), 0).r);
    float own = p.z - dot(part, deeper);
    vec4 lit = step(min(own + vec4(0.0, deeper, deeper.x + deeper.y), p.z), nearest);
    vec2 rows = mix(lit.xz, lit.yw, part.x);
    return mix(rows.x, rows.y, part.y);
}
#else
float softShadow(sampler2DShadow map, vec3 p) {
    #ifdef CUTOUT // leaves are too small to show how soft it is
    return texture(map, p);
    #else
    // Nine weighted samples that together cover five by five texels smoothly.
    float texel = sunLight.w;
    vec2 at = p.xy / texel, base = floor(at + 0.5), part = at + 0.5 - base;
    base = (base - 0.5) * texel;
    vec3 u = vec3((3.0 - 2.0 * part.x) / (4.0 - 3.0 * part.x) - 2.0, (3.0 + part.x) / 7.0, part.x / (1.0 + 3.0 * part.x) + 2.0) * texel;
    vec3 v = vec3((3.0 - 2.0 * part.y) / (4.0 - 3.0 * part.y) - 2.0, (3.0 + part.y) / 7.0, part.y / (1.0 + 3.0 * part.y) + 2.0) * texel;
    vec3 weightU = vec3(4.0 - 3.0 * part.x, 7.0, 1.0 + 3.0 * part.x), weightV = vec3(4.0 - 3.0 * part.y, 7.0, 1.0 + 3.0 * part.y);
    float lit = 0.0;
    for (int y = 0; y < 3; y++)
        for (int x = 0; x < 3; x++) lit += weightU[x] * weightV[y] * texture(map, vec3(base + vec2(u[x], v[y]), p.z));
    return lit / 144.0;
    #endif
}
#endif

// 1 in the sun, 0 in shadow.
float sunShade(vec3 point, vec3 normal) {
    if (flags.y < 0.5) return 1.0;
    float slope = 1.0 - max(dot(normal, sunWay.xyz), 0.0);
    float lit = 1.0;
    #ifdef FAST
    vec3 far = (sunFar * vec4(point + normal * (0.04 + 0.04 * slope), 1.0)).xyz * 0.5 + 0.5;
    if (within(far, 0.005)) lit = hardShadow(far - vec3(0.0, 0.0, 0.0001), (mat3(sunFar) * normal).xy * fillLight.w / max(1.0 - slope, 0.1));
    #else
    float sharp = 0.0;
    // The sharp map follows whoever looks in steps. At the same distance all around him it fades into the wide one, so that nobody sees its rim jump.
    if (flags.y > 1.5) sharp = 1.0 - smoothstep(0.8, 1.1, distance(eye.xyz, point) / sideLight.w);
    if (sharp > 0.0) {
        vec3 near = (sunNear * vec4(point + normal * (0.012 + 0.04 * slope), 1.0)).xyz * 0.5 + 0.5;
        if (within(near, 0.01)) lit = softShadow(shadowNear, near - vec3(0.0, 0.0, 0.0002));
        else sharp = 0.0;
    }
    if (sharp < 1.0) {
        vec3 far = (sunFar * vec4(point + normal * (0.03 + 0.14 * slope), 1.0)).xyz * 0.5 + 0.5;
        float wide = within(far, 0.005) ? softShadow(shadowFar, far - vec3(0.0, 0.0, 0.0003)) : 1.0;
        vec2 off = abs(far.xy * 2.0 - 1.0);
        wide = mix(wide, 1.0, smoothstep(0.85, 0.98, max(off.x, off.y)));
        lit = mix(wide, lit, sharp);
    }
    #endif
    return mix(1.0, lit, sunWay.w);
}

// Share of the sky that is seen from here: little under a roof, half beside a wall. The map holds the mean height of what stands
// around, and of its square.
float openSky(vec3 point, vec3 normal) {
    if (flags.z < 0.5) return 1.0;
    point += normal * (normal.y < -0.5 ? 1.3 : 0.3); // ceilings see what the room below them sees
    vec3 at = (skyMap * vec4(point, 1.0)).xyz;
    if (any(greaterThan(abs(at.xy), vec2(0.98)))) return 1.0;
    vec2 heights = texture(skyHeights, at.xy * 0.5 + 0.5).rg;
    float above = heights.x - at.z - 0.12;
    if (above <= 0.0) return 1.0;
    float spread = max(heights.y - heights.x * heights.x, 0.004);
    return spread / (spread + above * above);
}

// Light from all around; inside is what of it is left under a roof.
vec3 ambientLight(vec3 normal, float open, float inside) {
    vec3 sky = skyLight.rgb * mix(inside, 1.0, open), side = sideLight.rgb * mix(inside, 1.0, open * 0.5 + 0.5 * sqrt(open));
    vec3 ground = groundLight.rgb * mix(inside, 1.0, sqrt(open));
    return normal.y > 0.0 ? mix(side, sky, normal.y) : mix(side, ground, -normal.y);
}

vec3 ambientLight(vec3 normal, float open) { return ambientLight(normal, open, skyLight.w); }

// Start and count of the lamps that may reach a place of the picture.
uvec2 lampsNear(vec2 pixel, float ahead) {
    ivec3 cell = ivec3((pixel - screen.zw) / screen.xy * grid.xy, log(max(ahead, grid.w) / grid.w) * lamps.w);
    cell = clamp(cell, ivec3(0), ivec3(grid.xyz) - 1);
    return texelFetch(lampCells, (cell.z * int(grid.y) + cell.y) * int(grid.x) + cell.x).xy;
}

// 1 where a still lamp's light comes through, 0 behind what stands in it. Maps hold 1 / distance, which runs straight over flat things.
float lampShade(int start, vec3 down, float away) {
    if (down.y > -0.02) return 1.0;
    vec2 p = down.xz / (abs(down.x) + abs(down.z) - down.y);
    vec2 at = (vec2(p.x + p.y, p.x - p.y) * 0.5 + 0.5) * 47.0, cell = min(floor(at), 46.0), part = at - cell;
    int i = start + int(cell.y) * 48 + int(cell.x);
    float near = mix(mix(texelFetch(lampShadows, i).x, texelFetch(lampShadows, i + 1).x, part.x), mix(texelFetch(lampShadows, i + 48).x, texelFetch(lampShadows, i + 49).x, part.x), part.y);
    return 1.0 - smoothstep(1.05, 1.16, near * (away - 0.12));
}

// Way to a lamp (w: what reaches the point of its brightness).
vec4 lampReach(int row, vec3 point, out vec3 color) {
    vec4 place = texelFetch(lampData, row), shine = texelFetch(lampData, row + 1);
    color = shine.rgb;
    vec3 way = place.xyz - point;
    float squared = dot(way, way), reach = place.w, strength = 1.0;
    if (reach < 0.0) way = place.xyz; // a second sun
    else {
        if (squared > reach * reach) return vec4(0.0);
        way *= inversesqrt(max(squared, 1e-6));
        float edge = squared / (reach * reach);
        edge = 1.0 - edge * edge;
        strength = edge * edge / (squared + 0.12);
    }
    if (shine.w > 0.5) { // a cone, or one that lights some layers only
        vec4 cone = texelFetch(lampData, row + 2), masks = texelFetch(lampData, row + 3);
        int mask = layer < 16 ? int(masks.x) : int(masks.y);
        if ((mask & (1 << (layer & 15))) == 0) return vec4(0.0);
        if (cone.w > -1.5) strength *= smoothstep(cone.w, mix(cone.w, 1.0, 0.35), dot(-way, cone.xyz));
        if (masks.z > 0.5 && strength > 0.0) strength *= lampShade(int(masks.z) - 1, -way, sqrt(squared));
    }
    return vec4(way, strength);
}

// What all lamps give to something small, whichever way it faces.
vec3 lampsAround(vec3 middle, vec3 point) {
    vec3 sum = vec3(0.0), color;
    if (flags.x < 0.5) return sum;
    vec4 clip = viewProjection * vec4(middle, 1.0);
    uvec2 near = lampsNear((clip.xy / max(clip.w, 1e-3) * 0.5 + 0.5) * screen.xy + screen.zw, clip.w);
    for (uint i = 0u; i < near.y; i++) sum += lampReach(int(texelFetch(lampList, int(near.x + i)).x) * 4, point, color).w * color;
    return sum;
}

#ifndef FAST
// Lamps in wet ground. Ripples draw them out towards the eye.
vec3 mirroredLamps(vec3 point, vec3 way) {
    vec3 sum = vec3(0.0), upright = normalize(vec3(0.0, 1.0, 0.0) - way * way.y);
    for (int i = 0; i < int(lamps.x); i++) {
        vec4 place = texelFetch(lampData, i * 4);
        vec3 to = place.xyz - point;
        float along = dot(to, way);
        if (place.w <= 0.0 || along < 1.0) continue;
        vec3 off = to / along - way;
        float high = dot(off, upright), wide = dot(off, off) - high * high, shine = exp(-wide * 1400.0 - high * high * 42.0);
        if (shine < 0.01) continue;
        int map = int(texelFetch(lampData, i * 4 + 3).z);
        if (map > 0) shine *= lampShade(map - 1, -normalize(to), length(to));
        sum += texelFetch(lampData, i * 4 + 1).rgb * shine;
    }
    sum *= 0.012;
    return sum / (1.0 + 1.5 * dot(sum, vec3(0.3, 0.5, 0.2))); // many together don't blind
}
#endif
