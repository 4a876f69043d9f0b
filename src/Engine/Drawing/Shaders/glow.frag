// Halves a picture; the first step keeps only what is bright.
in vec2 uv;
uniform sampler2D picture;
uniform vec2 texel;
uniform float threshold;
out vec4 result;

void main() {
    vec3 c = vec3(0.0);
    float whole = 0.0;
    for (int y = -1; y <= 1; y += 2)
        for (int x = -1; x <= 1; x += 2) {
            vec3 part = min(texture(picture, uv + vec2(x, y) * texel).rgb, vec3(40.0));
            // Single blazing pixels would flicker: they count less.
            float weight = threshold > 0.0 ? 1.0 / (1.0 + max(part.r, max(part.g, part.b))) : 1.0;
            c += part * weight;
            whole += weight;
        }
    c /= whole;
    if (threshold > 0.0) {
        float bright = max(c.r, max(c.g, c.b));
        c *= max(bright - threshold, 0.0) / max(bright, 1e-4);
    }
    result = vec4(c, 1.0);
}
