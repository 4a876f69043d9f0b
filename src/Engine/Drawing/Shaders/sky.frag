#include frame.glsl

in vec2 uv;
uniform mat4 inverseView;
uniform vec2 halfPicture;   // half its width and height, a metre ahead
uniform sampler2D cloudMap;
out vec4 result;

#ifdef FAST
// Without a graphics processor, looking a picture up costs more than two layers of noise.
float clouds(vec2 p) { return noise(p) * 0.6 + noise(p * 2.3 + 3.1) * 0.4; }
#else
float clouds(vec2 p, float blur) {
    // Two pieces of cloud, the finer one askew, so that nobody sees them repeat.
    return texture(cloudMap, p * 0.125, blur).r * 0.74 + texture(cloudMap, mat2(0.47, 0.36, -0.36, 0.47) * p, blur).r * 0.26;
}

float clouds(vec2 p) { return clouds(p, 0.0); }
#endif

#ifdef FRONT
// A storm stands over one side of the land: billows that catch the sun on top, rain below, and lightning within.
vec4 storm(vec3 way) {
    float ahead = dot(normalize(way.xz), front.xy), aside = atan(dot(way.xz, vec2(front.y, -front.x)), dot(way.xz, front.xy));
    vec2 p = vec2(aside * 2.6, way.y * 5.5 - front.w);
    float n = clouds(p), top = front.z * smoothstep(-0.35, 0.75, ahead);
    float cover = smoothstep(0.07, -0.03, way.y - top - (n - 0.5) * 0.3) * smoothstep(-0.45, 0.1, ahead);
    if (cover <= 0.0) return vec4(0.0);
    #ifdef FAST
    float crest = n - 0.45;
    #else
    float crest = n - clouds(p + vec2(0.0, 0.3), 1.0);
    #endif
    float high = clamp(way.y / max(top, 0.05), 0.0, 1.0);
    vec3 c = mix(skyTop.rgb * 0.2, skyTop.rgb * 0.42, n) + sunLight.rgb * clamp(crest * 1.6 + 0.12, 0.0, 1.0) * 0.17 * high * high;
    // Rain hangs below it in slanting veils.
    float veils = noise(vec2(aside * 13.0 + way.y * 7.0, 3.0)) * 0.6 + noise(vec2(aside * 31.0 + way.y * 7.0, 9.0)) * 0.4;
    c = mix(c, mix(skyTop.rgb * 0.24, skyHorizon.rgb * 0.62, veils), (1.0 - smoothstep(0.0, 0.13, way.y)) * 0.75);
    if (flash.w > 0.0) {
        vec3 light = vec3(0.7, 0.8, 1.0) * flash.w;
        float near = max(dot(way, normalize(flash.xyz)), 0.0);
        near *= near; near *= near; near *= near;
        c += light * (near * near * (0.35 + 1.5 * n * n) + 0.05 * n);
        // The bolt itself: down from the cloud, never straight.
        float off = atan(way.x * flash.z - way.z * flash.x, dot(way.xz, flash.xz));
        float bend = (noise(vec2(way.y * 22.0, flash.x * 57.0)) - 0.5) * 0.11 + (noise(vec2(way.y * 75.0, flash.z * 31.0)) - 0.5) * 0.035;
        float branch = (0.16 - way.y) * 0.55 + (noise(vec2(way.y * 48.0, flash.z * 83.0)) - 0.5) * 0.06;
        float bolt = smoothstep(0.0045, 0.001, abs(off - bend)) + 0.6 * smoothstep(0.003, 0.0005, abs(off - bend - branch)) * step(way.y, 0.16);
        c += light * bolt * 7.0 * smoothstep(top * 0.8, top * 0.5, way.y) * step(0.0, way.y) * step(dot(-way.xz, flash.xz), 0.0);
    }
    return vec4(c, cover);
}
#endif

void main() {
    vec3 way = normalize((inverseView * vec4((uv * 2.0 - 1.0) * halfPicture, 1.0, 0.0)).xyz);
    vec3 c = skyColor(way);
    float cover = 0.0;
    if (way.y > 0.01 && skyHorizon.w > 0.0) {
        vec2 p = way.xz / (way.y + 0.12) * 1.1 + front.w;
        float n = clouds(p);
        #ifdef FAST
        float bright = 0.55;
        cover = smoothstep(1.0 - skyHorizon.w, 1.25 - skyHorizon.w * 0.6, n + 0.18) * smoothstep(0.01, 0.22, way.y);
        #else
        float thin = 0.82 - skyHorizon.w * 0.66;
        cover = smoothstep(thin, thin + 0.2, n) * smoothstep(0.01, 0.16, way.y);
        // Lit where the cloud thins out towards the sun, grey below its thick parts.
        float bright = clamp(0.62 + (n - clouds(p + sunWay.xz * 0.16, 2.0)) * 3.2 - (n - thin) * 0.9, 0.0, 1.0);
        #endif
        vec3 shade = mix(skyHorizon.rgb, skyTop.rgb, 0.45) * 0.8, lit = skyHorizon.rgb * 0.8 + sunLight.rgb * 0.34;
        c = mix(c, mix(shade, lit, bright), cover * 0.9);
    }
    #ifdef FRONT
    if (way.y > -0.02) {
        vec4 wall = storm(way);
        c = mix(c, wall.rgb, wall.a);
        cover = max(cover, wall.a);
    }
    #endif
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
