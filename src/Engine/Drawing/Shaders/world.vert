#include frame.glsl
#ifdef BY_CORNERS
#include numbers.glsl
#include pictures.glsl
#include light.glsl
#endif

layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec2 coordinate;
layout(location = 3) in vec4 color;
layout(location = 4) in uvec4 boneIndex;
layout(location = 5) in vec4 boneWeight;
layout(location = 8) in vec4 row0;
layout(location = 9) in vec4 row1;
layout(location = 10) in vec4 row2;
layout(location = 11) in vec4 tint;
layout(location = 12) in vec4 shine;    // glow, smoothness
layout(location = 13) in vec4 tiling;
layout(location = 14) in vec4 extra;    // metal, first row of the bones, the effect's own number

out vec3 at;
out vec3 facing;
out vec2 uv;
out vec2 metres;
centroid out vec4 paint; // outside a thin triangle, where the middle of a pixel may lie, it would be any colour
#ifndef PLAIN
flat out vec4 shining;
flat out vec2 more;
#endif

#ifdef BY_CORNERS
out vec3 haze;          // its colour as much as there is of it
#endif

#ifdef SKINNED
uniform samplerBuffer bones;
#endif
#ifdef OUTLINE
uniform float outline;
#endif

#pragma effect

void main() {
    vec4 p = vec4(position, 1.0);
    vec3 n = normal.xyz;
    #ifdef SKINNED
    vec4 a = vec4(0), b = vec4(0), c = vec4(0);
    for (int i = 0; i < 4; i++) {
        if (boneWeight[i] <= 0.0) continue;
        int row = int(extra.y) + int(boneIndex[i]) * 3;
        a += texelFetch(bones, row) * boneWeight[i];
        b += texelFetch(bones, row + 1) * boneWeight[i];
        c += texelFetch(bones, row + 2) * boneWeight[i];
    }
    float whole = 1.0 / dot(boneWeight, vec4(1.0)); // the bytes add up to 1 only roughly
    at = vec3(dot(a, p), dot(b, p), dot(c, p)) * whole;
    facing = vec3(dot(a.xyz, n), dot(b.xyz, n), dot(c.xyz, n));
    #else
    at = vec3(dot(row0, p), dot(row1, p), dot(row2, p));
    n /= max(row0.xyz * row0.xyz + row1.xyz * row1.xyz + row2.xyz * row2.xyz, vec3(1e-8)); // uneven scale tilts normals the other way
    facing = vec3(dot(row0.xyz, n), dot(row1.xyz, n), dot(row2.xyz, n));
    #endif
    #ifdef SHAPED
    place = position;
    outwards = normal.xyz;
    #endif
    #ifdef MOVES
    move(at, facing);
    #endif
    metres = coordinate;
    uv = coordinate * tiling.xy + tiling.zw;
    paint = vec4(toLinear(color.rgb) * tint.rgb, color.a * tint.a);
    #ifdef BY_CORNERS
    Surface s;
    s.normal = normalize(facing);
    surface(s);
    vec3 light = ambientLight(s.normal, openSky(at, s.normal));
    light += sunLight.rgb * max(dot(s.normal, sunWay.xyz), 0.0) * sunsOnLayer.x * sunShade(at, s.normal);
    light += fillLight.rgb * max(dot(s.normal, fillWay.xyz), 0.0) * sunsOnLayer.y;
    #if defined(LAMPS) || defined(FEW_LAMPS)
    light += lampsAround(at, at) * 0.5;
    #endif
    vec4 fog = fogAt(at);
    haze = fog.rgb * fog.a;
    paint.rgb *= light * (1.0 - fog.a);
    #endif
    #ifndef PLAIN
    shining = shine;
    more = extra.xz;
    #endif
    #ifdef SHADOW
    gl_Position = sunFar * vec4(at, 1.0);
    gl_Position.z = max(gl_Position.z, -gl_Position.w); // what stands before the volume still casts into it
    #else
    gl_Position = viewProjection * vec4(at, 1.0);
    #endif
    #ifdef OUTLINE
    vec2 outwards = (viewProjection * vec4(facing, 0.0)).xy;
    gl_Position.xy += outwards / max(length(outwards), 1e-5) * outline * 2.0 / screen.xy * gl_Position.w;
    gl_Position.z += 0.0004 * gl_Position.w;
    #endif
}
