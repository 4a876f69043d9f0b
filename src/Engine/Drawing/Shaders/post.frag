// From light to picture: lens, exposure, film curve, grading.
#include frame.glsl

in vec2 uv;
uniform sampler2D picture;
uniform sampler2D glow;
uniform sampler2D depth;
uniform vec4 lensing;       // glow, chromatic aberration, first blurred metre, last one
uniform vec4 grade;         // exposure factor, contrast, saturation, blur
uniform vec4 balance;       // colour filter with white balance
uniform vec4 lift;
uniform vec4 gamma;
uniform vec4 gain;
uniform vec4 dark;          // tint of dark parts, w where bright ones begin
uniform vec4 bright;        // tint of bright parts
uniform vec4 vignette;      // colour, strength
uniform vec4 film;          // grain, seed, softness of the vignette, keep opacity
out vec4 result;

// A film-like curve: soft shoulder, firm shadows, colours that turn pale only when they blaze.
vec3 filmCurve(vec3 x) {
    const mat3 toFilm = mat3(0.59719, 0.07600, 0.02840, 0.35458, 0.90834, 0.13383, 0.04823, 0.01566, 0.83777);
    const mat3 fromFilm = mat3(1.60475, -0.10208, -0.00327, -0.53108, 1.10813, -0.07276, -0.07367, -0.00605, 1.07602);
    x = toFilm * x;
    x = (x * (x + 0.0245786) - 0.000090537) / (x * (0.983729 * x + 0.4329510) + 0.238081);
    return clamp(fromFilm * x, 0.0, 1.0);
}

vec3 soften(vec2 at, vec3 sharp) {
    float far = metresAhead(texture(depth, at).r);
    float radius = clamp((far - lensing.z) / max(lensing.w - lensing.z, 0.01), 0.0, 1.0) * grade.w;
    if (radius < 0.02) return sharp;
    vec3 sum = sharp;
    float whole = 1.0;
    for (int i = 0; i < 24; i++) {
        float angle = float(i) * 2.39996, length = sqrt((float(i) + 0.5) / 24.0);
        vec2 there = at + vec2(cos(angle), sin(angle)) * length * radius * 0.007 * vec2(screen.y / screen.x, 1.0);
        // What is near and sharp must not bleed into what lies behind it.
        float weight = metresAhead(texture(depth, there).r) > min(far, lensing.w) * 0.8 ? 1.0 : 0.0;
        sum += min(texture(picture, there).rgb, vec3(12.0)) * weight;
        whole += weight;
    }
    return sum / whole;
}

void main() {
    vec2 off = uv - 0.5;
    vec4 middle = texture(picture, uv);
    vec3 c = middle.rgb;
    if (lensing.y > 0.001) {
        vec2 split = off * lensing.y * 0.08 * dot(off, off);
        c = vec3(texture(picture, uv + split).r, c.g, texture(picture, uv - split).b);
    }
    if (film.w > 0.5) c /= max(middle.a, 0.004);
    if (grade.w > 0.001) c = soften(uv, c);
    c += texture(glow, uv).rgb * lensing.x;
    c = filmCurve(c * grade.x * balance.rgb * 1.6); // the curve alone would darken everything
    float luma = dot(c, vec3(0.2126, 0.7152, 0.0722));
    c = max(mix(vec3(luma), c, grade.z), 0.0);
    c = toSrgb(c);
    c = clamp((c - 0.42) * grade.y + 0.42, 0.0, 1.0);
    c = pow(max(c * gain.rgb + lift.rgb * (1.0 - c), 0.0), gamma.rgb);
    c *= 1.0 + mix(dark.rgb, bright.rgb, clamp(dot(c, vec3(0.2126, 0.7152, 0.0722)) + dark.w, 0.0, 1.0));
    float edge = smoothstep(0.75 - film.z * 0.5, 1.15, length(off * vec2(1.15, 1.0)) * 1.6);
    c = mix(c, vignette.rgb, edge * vignette.w);
    c += (hash(gl_FragCoord.xy * 0.731 + film.y) - 0.5) * film.x * 0.12 * (1.0 - luma * 0.6);
    c += (hash(gl_FragCoord.xy + 0.37) - 0.5) / 255.0; // hides the steps of 8-bit skies
    c = clamp(c, 0.0, 1.0);
    result = film.w > 0.5 ? vec4(c * middle.a, middle.a) : vec4(c, 1.0);
}
