// Colours stay in sRGB and are premultiplied; glyph textures carry only coverage.
in vec2 uv;
in vec4 paint;
uniform sampler2D picture;
uniform float mode;
out vec4 result;

void main() {
    vec4 t = texture(picture, uv);
    if (mode > 1.5) result = t * paint.a * vec4(paint.rgb / max(paint.a, 1e-4), 1.0);
    else if (mode > 0.5) result = paint * t.r;
    else result = vec4(t.rgb * t.a, t.a) * paint;
}
