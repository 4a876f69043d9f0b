// A canvas that stands in the world, laid over the finished picture.
in vec2 uv;
in vec4 paint;
in float ahead;
uniform sampler2D picture;
uniform sampler2D depth;
uniform float premultiplied;
uniform vec4 lens;          // near, far, first depth, depth range; 0 shows through everything
uniform vec2 pixel;
out vec4 result;

void main() {
    if (lens.y > 0.0) {
        float z = (texture(depth, gl_FragCoord.xy * pixel).r - lens.z) / lens.w;
        if (lens.x * lens.y / max(lens.y - z * (lens.y - lens.x), 1e-4) < ahead - 0.01) discard;
    }
    vec4 t = texture(picture, uv);
    if (premultiplied < 0.5) t.rgb *= t.a;
    result = t * paint;
}
