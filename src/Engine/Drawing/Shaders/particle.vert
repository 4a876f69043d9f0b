#include frame.glsl
#ifdef SMOKE
#include numbers.glsl
#include pictures.glsl
#include light.glsl
uniform vec4 smoke;     // wrap, sun, ambient, own glow
#endif

uniform vec4 filled[4];     // what of each picture isn't clear: left, bottom, right, top

// The same for all four corners.
layout(location = 0) in vec4 place;     // w tile of the sheet
layout(location = 1) in vec4 across;    // left to right, w tiles a side
layout(location = 2) in vec4 along;     // bottom to top, w metres over the ground that it fades out towards, or 0
layout(location = 3) in vec4 tint;

out vec3 at;
out vec2 uv;
out vec4 paint;
#ifdef FAST
out vec4 haze;          // its colour as much as there is of it
out float shown;        // 0 at the ground, 1 where that no longer matters, and beyond
#endif
#if defined(SMOKE) && !defined(FAST)
out vec3 sunny;
out vec3 shady;
out vec3 towardsSun;
out vec2 offCenter;
#endif

void main() {
    int number = gl_VertexID & 3;
    // Small ones are seen through smaller copies of their picture, which are clear nowhere.
    vec2 blur = 3.0 * max((view * vec4(place.xyz, 1.0)).z, 0.0) / (projection[1][1] * screen.y * max(vec2(length(across.xyz), length(along.xyz)), 1e-6));
    vec4 part = clamp(filled[int(place.w) & 3] + vec4(-blur, blur), 0.0, 1.0);
    vec2 corner = mix(part.xy, part.zw, vec2(number >> 1, (number ^ (number >> 1)) & 1)) - 0.5;    // once around
    at = place.xyz + across.xyz * corner.x + along.xyz * corner.y;
    float side = max(across.w, 1.0);
    uv = (corner + 0.5 + vec2(mod(place.w, side), floor(place.w / side))) / side;
    paint = tint;
    #ifdef FAST
    shown = along.w > 0.0 ? (along.w + at.y - place.y) / 0.5 : 1.0;
    #endif
    gl_Position = viewProjection * vec4(at, 1.0);
    #ifdef FAST
    haze = fogAt(at);
    #if !defined(ADDITIVE) && !defined(MULTIPLY)
    paint.a *= thinnedBy(haze, at);
    #endif
    haze.rgb *= haze.a;
    #endif
    #ifdef SMOKE
    #ifdef FAST
    vec3 sunny, shady, towardsSun;
    vec2 offCenter;
    #endif
    // Light is worked out at the corners: a puff is lit as a whole.
    #ifdef FAST
    float open = 1.0;
    #else
    float open = openSky(place.xyz, vec3(0.0));
    #endif
    sunny = sunLight.rgb * smoke.y * sunsOnLayer.x * sunShade(place.xyz, vec3(0.0));
    shady = ambientLight(vec3(0.0, 0.25, 0.0), open) * smoke.z + smoke.w;
    shady += fillLight.rgb * sunsOnLayer.y * 0.35 * smoke.y;
    towardsSun = vec3(dot(sunWay.xyz, normalize(across.xyz)), dot(sunWay.xyz, normalize(along.xyz)), dot(sunWay.xyz, normalize(eye.xyz - place.xyz)));
    offCenter = corner * 2.0;
    shady += lampsAround(place.xyz, at) * 0.35 * smoke.y;
    #ifdef FAST
    float facing = dot(vec3(offCenter * 0.6, 0.75), towardsSun), wrap = smoke.x;
    paint.rgb *= shady * (0.85 + 0.15 * offCenter.y) + sunny * clamp((facing + wrap) / (1.0 + wrap), 0.0, 1.0) * 0.8;
    #endif
    #endif
}
