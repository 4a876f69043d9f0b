// Works out the picture's colour for every light there can be, once, into a table of 32 squares: red across, green up, blue by square.
// Exposure, film curve and grading cost nothing a pixel this way.
uniform vec4 grade;         // exposure factor, contrast, saturation, where bright parts begin
uniform vec4 balance;       // colour filter with white balance
uniform vec4 lift;
uniform vec4 gamma;
uniform vec4 gain;
uniform vec4 dark;          // tint of dark parts
uniform vec4 bright;        // tint of bright parts
out vec4 result;

// A film-like curve: soft shoulder, firm shadows that still hold something, colours that turn pale only when they blaze.
vec3 filmCurve(vec3 x) {
    vec3 faint = 0.6 * x * exp(-9.0 * x);
    const mat3 toFilm = mat3(0.59719, 0.07600, 0.02840, 0.35458, 0.90834, 0.13383, 0.04823, 0.01566, 0.83777);
    const mat3 fromFilm = mat3(1.60475, -0.10208, -0.00327, -0.53108, 1.10813, -0.07276, -0.07367, -0.00605, 1.07602);
    x = toFilm * x;
    x = (x * (x + 0.0245786) - 0.000090537) / (x * (0.983729 * x + 0.4329510) + 0.238081);
    return clamp(fromFilm * x + faint, 0.0, 1.0);
}

vec3 toSrgb(vec3 c) { return mix(c * 12.92, 1.055 * pow(max(c, vec3(0.0)), vec3(0.416666667)) - 0.055, step(vec3(0.0031308), c)); }

float brightness(vec3 c) { return dot(c, vec3(0.2126, 0.7152, 0.0722)); }

void main() {
    vec2 place = floor(gl_FragCoord.xy);
    vec3 share = vec3(mod(place.x, 32.0), place.y, floor(place.x / 32.0)) / 31.0;
    vec3 c = share * share * 0.3 / (1.0006 - share * share); // the reverse of what post.frag does to look a colour up
    c = filmCurve(c * grade.x * balance.rgb * 1.6); // the curve alone would darken everything
    c = toSrgb(max(mix(vec3(brightness(c)), c, grade.z), 0.0));
    // Contrast turns about a middle grey, and bends both ways: a straight line would end too early, in black and in white.
    c = clamp(mix(0.42 * pow(c / 0.42, vec3(grade.y)), 1.0 - 0.58 * pow((1.0 - min(c, 1.0)) / 0.58, vec3(grade.y)), step(0.42, c)), 0.0, 1.0);
    // With more contrast, what is nearly black gets black and what is nearly white white: a picture without either looks milky.
    // Where the exposure has to lift a dark scene, it keeps what little it shows.
    float light = max(brightness(c), 0.001);
    float depth = light < 0.5 ? 0.25 / max(grade.x * grade.x, 1.0) : 0.21;
    c = clamp(c * (1.0 - min(grade.y - 1.0, 0.2) * depth * sin(6.2831853 * light) / light), 0.0, 1.0);
    c = pow(max(c * gain.rgb + lift.rgb * (1.0 - c), 0.0), gamma.rgb);
    c *= 1.0 + mix(dark.rgb, bright.rgb, clamp(brightness(c) + grade.w, 0.0, 1.0));
    result = vec4(clamp(c, 0.0, 1.0), 1.0);
}
