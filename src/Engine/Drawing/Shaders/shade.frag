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
    // Seven by seven texels, the near ones counting more. Each look between two of them takes both in their right shares.
    const float places[4] = float[](-2.33333, -0.42857, 1.4, 3.0), shares[4] = float[](3.0, 7.0, 5.0, 1.0);
    vec2 middle = (floor(uv / texel) + 0.5) * texel;
    for (int y = 0; y < 4; y++)
        for (int x = 0; x < 4; x++) {
            vec2 part = texture(picture, middle + vec2(places[x], places[y]) * texel).rg;
            float weight = shares[x] * shares[y] * max(0.0, 1.0 - abs(part.g - here.z) / (0.03 * here.z + 0.05));
            sum += part.r * weight;
            whole += weight;
        }
    // What stands upright gets light from the ground before it.
    float level = max(dot(facingOf(here, uv), (view * vec4(0.0, 1.0, 0.0, 0.0)).xyz), 0.0);
    result = vec4(vec3(mix(0.3, 1.0, 1.0 / (1.0 + sum / whole * mix(0.6, 3.0, level)))), 1.0);
}
