// Keeps what is there so far, for see-through things that read it.
uniform sampler2D picture;
uniform sampler2D depth;
out vec4 result;

void main() {
    ivec2 at = ivec2(gl_FragCoord.xy);
    result = texelFetch(picture, at, 0);
    gl_FragDepth = texelFetch(depth, at, 0).r;
}
