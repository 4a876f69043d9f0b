// Lays the darkness of corners over the picture, smoothed among places that are equally far.
#include frame.glsl

in vec2 uv;
uniform sampler2D picture;
uniform sampler2D depth;
out vec4 result;

void main() {
    vec2 texel = 1.0 / vec2(textureSize(picture, 0));
    float here = metresAhead(texture(depth, uv).r), sum = 0.0, whole = 0.0001;
    for (int y = -2; y < 2; y++)
        for (int x = -2; x < 2; x++) {
            vec2 part = texture(picture, uv + (vec2(x, y) + 0.5) * texel).rg;
            float weight = max(0.0, 1.0 - abs(part.g - here) / (0.03 * here + 0.05));
            sum += part.r * weight;
            whole += weight;
        }
    result = vec4(vec3(whole > 0.01 ? sum / whole : 1.0), 1.0);
}
