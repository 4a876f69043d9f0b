// Softens the steps along edges, which it finds by brightness.
in vec2 uv;
uniform sampler2D picture;
uniform vec2 texel;
out vec4 result;

float luma(vec2 at) { return dot(texture(picture, at).rgb, vec3(0.299, 0.587, 0.114)); }

void main() {
    vec4 middle = texture(picture, uv);
    float m = dot(middle.rgb, vec3(0.299, 0.587, 0.114));
    float nw = luma(uv + vec2(-1, -1) * texel), ne = luma(uv + vec2(1, -1) * texel);
    float sw = luma(uv + vec2(-1, 1) * texel), se = luma(uv + vec2(1, 1) * texel);
    float low = min(m, min(min(nw, ne), min(sw, se))), high = max(m, max(max(nw, ne), max(sw, se)));
    result = middle;
    if (high - low < max(0.045, high * 0.10)) return;
    vec2 way = vec2(-((nw + ne) - (sw + se)), (nw + sw) - (ne + se));
    float scale = 1.0 / (min(abs(way.x), abs(way.y)) + max((nw + ne + sw + se) * 0.03125, 0.0078125));
    way = clamp(way * scale, -6.0, 6.0) * texel;
    vec4 near = 0.5 * (texture(picture, uv + way * (1.0 / 3.0 - 0.5)) + texture(picture, uv + way * (2.0 / 3.0 - 0.5)));
    vec4 wide = near * 0.5 + 0.25 * (texture(picture, uv - way * 0.5) + texture(picture, uv + way * 0.5));
    float l = dot(wide.rgb, vec3(0.299, 0.587, 0.114));
    result = l < low || l > high ? near : wide;
    // What is as thin as a pixel has no edge to follow, and would come and go as one walks past: it is spread a little.
    float alone = max(min(min(nw, ne), min(sw, se)) - m, m - max(max(nw, ne), max(sw, se)));
    if (alone <= 0.0) return;
    vec2 aside = 0.5 * texel;
    vec4 spread = 0.25 * (texture(picture, uv - aside) + texture(picture, uv + aside) + texture(picture, uv + vec2(aside.x, -aside.y)) + texture(picture, uv + vec2(-aside.x, aside.y)));
    result = mix(result, spread, smoothstep(0.0, 0.08, alone));
}
