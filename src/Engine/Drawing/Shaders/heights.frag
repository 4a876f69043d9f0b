// Spreads the heights seen from above: their mean, and the mean of their squares. The first pass reads them from depth.
in vec2 uv;
uniform sampler2D picture;
uniform vec2 way;
uniform float highest;      // 0 when the picture holds means already
uniform float reach;
out vec4 result;

vec2 read(vec2 at) {
    if (highest == 0.0) return texture(picture, at).rg;
    float deep = texture(picture, at).r;
    // What lies deeper than the map reaches is under the open sky: whoever looks from high up finds nothing above it.
    float height = highest - (deep < 1.0 ? deep : 10.0) * reach;
    return vec2(height, height * height);
}

void main() {
    vec2 sum = vec2(0.0);
    float whole = 0.0;
    for (int i = -8; i <= 8; i++) {
        float weight = exp(-float(i * i) / 26.0);
        sum += read(uv + way * float(i)) * weight;
        whole += weight;
    }
    result = vec4(sum / whole, 0.0, 1.0);
}
