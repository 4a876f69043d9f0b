in vec2 uv;
centroid in vec4 paint;
uniform sampler2D surfaceTexture;

void main() {
    #ifdef CUTOUT
    if (texture(surfaceTexture, uv).a * paint.a < 0.5) discard;
    #endif
}
