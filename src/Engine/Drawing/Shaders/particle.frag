#include frame.glsl

in vec3 at;
in vec2 uv;
in vec4 paint;
#ifdef FAST
in vec4 haze;
in float shown;
#endif
#if defined(SMOKE) && !defined(FAST)
in vec3 sunny;
in vec3 shady;
in vec3 towardsSun;
in vec2 offCenter;
uniform vec4 smoke;
#endif
out vec4 result;

uniform sampler2D surfaceTexture;
uniform sampler2D depth;
uniform float softness;

#ifdef FAST
// Smoke fills the picture many times over: whatever may change slowly comes from the corners.
void main() {
    vec4 texel = texture(surfaceTexture, uv);
    float alpha = texel.a * paint.a * clamp(shown, 0.0, 1.0);
    vec3 color = texel.rgb * texel.rgb * paint.rgb;
    #if defined(ADDITIVE)
    result = vec4(color * (alpha * (1.0 - haze.a)), 0.0);
    #elif defined(MULTIPLY)
    result = vec4(mix(vec3(0.5), 0.5 * pow(max(texel.rgb * 2.0, 0.0), vec3(2.2)) * paint.rgb, alpha * (1.0 - haze.a)), 1.0);
    #else
    result = vec4((color * (1.0 - haze.a) + haze.rgb) * alpha, alpha);
    #endif
}
#else
void main() {
    vec4 texel = texture(surfaceTexture, uv);
    vec3 color = toLinear(texel.rgb) * paint.rgb;
    float alpha = texel.a * paint.a;
    if (softness > 0.0) {
        float mine = metresAhead(gl_FragCoord.z), gap = metresAhead(texelFetch(depth, ivec2(gl_FragCoord.xy), 0).r) - mine;
        alpha *= clamp(gap / softness, 0.0, 1.0) * clamp((mine - lens.x) / softness, 0.0, 1.0);
    }
    if (alpha <= 0.0) discard;
    #ifdef SMOKE
    // The middle of a puff bulges towards the eye.
    vec3 bulge = vec3(offCenter, sqrt(max(1.0 - dot(offCenter, offCenter), 0.04)));
    float facing = dot(normalize(bulge), towardsSun), wrap = smoke.x;
    color *= shady * (0.85 + 0.15 * offCenter.y) + sunny * clamp((facing + wrap) / (1.0 + wrap), 0.0, 1.0) * 0.8;
    #endif
    vec4 fog = fogAt(at);
    #if defined(ADDITIVE)
    result = vec4(color * alpha * (1.0 - fog.a), 0.0);
    #elif defined(MULTIPLY)
    result = vec4(mix(vec3(0.5), 0.5 * pow(max(texel.rgb * 2.0, 0.0), vec3(2.2)) * paint.rgb, alpha * (1.0 - fog.a)), 1.0);
    #else
    alpha *= thinnedBy(fog, at);
    result = vec4(mix(color, fog.rgb, fog.a) * alpha, alpha);
    #endif
}
#endif
