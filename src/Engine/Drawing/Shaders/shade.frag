// Lays the darkness of corners over the picture, smoothed among places that are equally far.
#include frame.glsl
#include places.glsl

in vec2 uv;
uniform sampler2D picture;
out vec4 result;

void main() {
    vec2 texel = 1.0 / vec2(textureSize(picture, 0));
    vec3 here = placeOf(uv);
    float sum = 0.0, whole = 0.0001;
    for (int y = -2; y < 2; y++)
        for (int x = -2; x < 2; x++) {
            vec2 part = texture(picture, uv + (vec2(x, y) + 0.5) * texel).rg;
            float weight = max(0.0, 1.0 - abs(part.g - here.z) / (0.03 * here.z + 0.05));
            sum += part.r * weight;
            whole += weight;
        }
    // What stands upright gets light from the ground before it.
    float level = max(dot(facingOf(here, uv), (view * vec4(0.0, 1.0, 0.0, 0.0)).xyz), 0.0);
    result = vec4(vec3(mix(0.3, 1.0, 1.0 / (1.0 + sum / whole * mix(0.6, 3.0, level)))), 1.0);
}
