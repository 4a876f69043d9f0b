// How open each place is: corners and contacts see little of their surroundings. Also keeps how far it is, for the next step.
#include frame.glsl

in vec2 uv;
uniform sampler2D depth;
uniform vec2 halfPicture;
out vec4 result;

const float reach = 0.6;

vec3 placeOf(vec2 at) {
    float ahead = metresAhead(texture(depth, at).r);
    return vec3((at * 2.0 - 1.0) * halfPicture * ahead, ahead);
}

void main() {
    vec3 here = placeOf(uv);
    result = vec4(1.0, here.z, 0.0, 1.0);
    if (here.z > 70.0) return;
    // The flatter neighbour on each side, so that edges don't bend the surface.
    vec2 pixel = 1.0 / vec2(textureSize(depth, 0));
    vec3 left = here - placeOf(uv - vec2(pixel.x, 0)), right = placeOf(uv + vec2(pixel.x, 0)) - here;
    vec3 down = here - placeOf(uv - vec2(0, pixel.y)), up = placeOf(uv + vec2(0, pixel.y)) - here;
    vec3 normal = normalize(cross(abs(down.z) < abs(up.z) ? down : up, abs(left.z) < abs(right.z) ? left : right));
    vec2 size = reach / (here.z * halfPicture * 2.0);
    float turn = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) * 6.2831853, dark = 0.0;
    for (int i = 0; i < 10; i++) {
        float angle = turn + float(i) * 2.39996, far = sqrt((float(i) + 0.5) / 10.0);
        vec3 way = placeOf(uv + vec2(cos(angle), sin(angle)) * far * size) - here;
        float squared = dot(way, way);
        dark += max(dot(way, normal) - 0.008 - 0.002 * here.z, 0.0) / (squared + 0.01) * max(1.0 - squared / (reach * reach), 0.0);
    }
    result.r = mix(clamp(1.0 - dark * 0.12, 0.0, 1.0), 1.0, smoothstep(40.0, 70.0, here.z));
}
