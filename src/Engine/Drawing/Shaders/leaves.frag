#include frame.glsl

in vec2 uv;
centroid in vec4 paint; // lit, as much as the haze leaves of it
in vec3 haze;
out vec4 result;

uniform sampler2D surfaceTexture;

void main() {
    vec4 texel = texture(surfaceTexture, uv);
    if (texel.a * paint.a < 0.5) discard;
    result = vec4(toLinear(texel.rgb) * paint.rgb + haze, 1.0);
}
