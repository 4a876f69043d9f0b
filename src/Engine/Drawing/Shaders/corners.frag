// How much of its surroundings stands before each place: nothing on open ground, much in corners and at contacts. Also keeps how far
// the place is, for the next step.
#include frame.glsl
#include places.glsl

in vec2 uv;
out vec4 result;

const float reach = 1.3;

void main() {
    // At half size this is a corner between four pixels of the depth, where rounding would choose now one, now another.
    vec2 at = uv + 0.5 / vec2(textureSize(depth, 0));
    vec3 here = placeOf(at);
    result = vec4(0.0, here.z, 0.0, 1.0);
    if (here.z > 70.0) return;
    vec3 normal = facingOf(here, at);
    vec2 size = reach / (here.z * halfPicture * 2.0);
    // Sixteen sets of directions and distances, which the next step's four by four places average out.
    ivec2 tile = ivec2(gl_FragCoord.xy) & 3;
    int set = tile.x * 4 + (tile.y ^ tile.x);
    float turn = float(set) * 0.3926991, near = (float(set * 7 & 15) + 0.5) / 16.0, dark = 0.0;
    for (int i = 0; i < 10; i++) {
        float angle = turn + float(i) * 2.39996, far = sqrt((float(i) + near) / 10.0);
        vec3 way = placeOf(at + vec2(cos(angle), sin(angle)) * far * size) - here;
        float squared = dot(way, way);
        dark += max(dot(way, normal) - 0.008 - 0.002 * here.z, 0.0) / (squared + 0.01) * max(1.0 - squared / (reach * reach), 0.0);
    }
    result.r = dark * (1.0 - smoothstep(40.0, 70.0, here.z));
}
