// Colours stay in sRGB; the result is premultiplied.
in vec2 uv;
in vec4 paint;
uniform sampler2D picture;
uniform float premultiplied;
out vec4 result;

void main() {
    vec4 t = texture(picture, uv);
    if (premultiplied < 0.5) t.rgb *= t.a;
    result = t * paint;
}
