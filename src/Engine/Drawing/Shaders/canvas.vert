layout(location = 0) in vec2 position;
layout(location = 1) in vec2 coordinate;
layout(location = 2) in vec4 color;
uniform vec2 size;
out vec2 uv;
out vec4 paint;

void main() {
    uv = coordinate;
    paint = vec4(color.rgb * color.a, color.a);
    gl_Position = vec4(position / size * 2.0 - 1.0, 0.0, 1.0);
}
