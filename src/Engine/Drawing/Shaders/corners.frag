// Darkens corners and contacts, where little light comes from all around. Multiplied over the picture; strong light is spared.
#include frame.glsl

in vec2 uv;
uniform sampler2D depth;
uniform vec2 halfPicture;
out vec4 result;

vec3 placeOf(vec2 at) {
    float ahead = metresAhead(texture(depth, at).r);
    return vec3((at * 2.0 - 1.0) * halfPicture * ahead, ahead);
}

void main() {
    vec3 here = placeOf(uv);
    if (here.z > 60.0) discard;
    vec3 normal = normalize(cross(dFdy(here), dFdx(here)));
    if (normal.z > 0.0) normal = -normal;
    float reach = 0.55, turn = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) * 6.2831853;
    vec2 size = reach / (here.z * halfPicture * 2.0), dark = vec2(0.0);
    for (int i = 0; i < 12; i++) {
        float angle = turn + float(i) * 2.39996, far = sqrt((float(i) + 0.5) / 12.0);
        vec3 way = placeOf(uv + vec2(cos(angle), sin(angle)) * far * size) - here;
        float squared = dot(way, way);
        dark += vec2(max(dot(way, normal) - 0.012 * here.z * 0.1 - 0.01, 0.0) / (squared + 0.002) * clamp(1.0 - squared / (reach * reach), 0.0, 1.0), 1.0);
    }
    float open = clamp(1.0 - dark.x / dark.y * 0.55, 0.25, 1.0);
    result = vec4(vec3(mix(open, 1.0, smoothstep(30.0, 60.0, here.z))), 1.0);
}
