#include frame.glsl

layout(location = 0) in vec3 position;
layout(location = 1) in vec2 coordinate;
layout(location = 2) in vec4 tint;

out vec3 at;
out vec2 uv;
out vec4 paint;

void main() {
    at = position;
    uv = coordinate;
    paint = tint;
    gl_Position = viewProjection * vec4(at, 1.0);
}
