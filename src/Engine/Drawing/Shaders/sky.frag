#include frame.glsl

in vec2 uv;
uniform mat4 inverseView;
uniform vec2 halfPicture;   // half its width and height, a metre ahead
out vec4 result;

float clouds(vec2 p) {
    #ifdef FAST
    return noise(p) * 0.6 + noise(p * 2.3 + 3.1) * 0.4;
    #endif
    return noise(p) * 0.5 + noise(p * 2.3 + 3.1) * 0.28 + noise(p * 5.1 + 7.7) * 0.14 + noise(p * 11.0) * 0.08;
}

void main() {
    vec3 way = normalize((inverseView * vec4((uv * 2.0 - 1.0) * halfPicture, 1.0, 0.0)).xyz);
    vec3 c = skyColor(way);
    float cover = 0.0;
    if (way.y > 0.01 && skyHorizon.w > 0.0) {
        vec2 p = way.xz / (way.y + 0.12) * 1.1 + seconds * 0.003;
        float n = clouds(p);
        #ifdef FAST
        float towardsSun = n;
        #else
        float towardsSun = clouds(p + sunWay.xz * 0.12);
        #endif
        cover = smoothstep(1.0 - skyHorizon.w, 1.25 - skyHorizon.w * 0.6, n + 0.18) * smoothstep(0.01, 0.22, way.y);
        // Lit where the cloud thins out towards the sun, grey below its thick parts.
        float bright = clamp(0.55 + (n - towardsSun) * 3.0, 0.0, 1.0);
        vec3 shade = mix(skyHorizon.rgb, skyTop.rgb, 0.35) * 0.85, lit = skyHorizon.rgb * 0.75 + sunLight.rgb * 0.32;
        c = mix(c, mix(shade, lit, bright), cover * 0.9);
    }
    if (skyGround.w > 0.0 && way.y > 0.0) {
        vec2 p = way.xz / (way.y + 0.4) * 240.0, cell = floor(p);
        float star = hash(cell), near = length(fract(p) - 0.5 - (vec2(hash(cell + 7.1), hash(cell + 3.7)) - 0.5) * 0.5);
        c += vec3(0.9, 0.95, 1.0) * smoothstep(0.988, 1.0, star) * smoothstep(0.32, 0.0, near) * skyGround.w * (1.0 - cover) * smoothstep(0.0, 0.3, way.y) * 1.6;
    }
    float disc = smoothstep(groundLight.w, mix(groundLight.w, 1.0, 0.4), dot(way, sunWay.xyz)) * skyTop.w * (1.0 - cover);
    c += sunLight.rgb * disc * 14.0 * step(0.0, way.y);
    if (fogColor.w > 0.5) {
        float sun = pow(max(dot(way, sunWay.xyz), 0.0), 8.0);
        c = mix(c, fogColor.rgb + sunLight.rgb * sun * 0.12, exp(-max(way.y, 0.0) * 9.0) * 0.85);
    }
    result = vec4(c, 1.0);
}
