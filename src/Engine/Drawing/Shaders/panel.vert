layout(location = 0) in vec2 position;
layout(location = 1) in vec2 coordinate;
layout(location = 2) in vec4 color;
uniform mat4 place;
out vec2 uv;
out vec4 paint;
out float ahead;

void main() {
    uv = coordinate;
    paint = vec4(color.rgb * color.a, color.a);
    gl_Position = place * vec4(position, 0.0, 1.0);
    ahead = gl_Position.w;
}
