// From light to picture: lens, glow, colours from the graded table, film. What isn't asked for is left out of the program.
in vec2 uv;
uniform sampler2D picture;
uniform sampler2D glow;
uniform sampler2D colors;
uniform vec4 lensing;       // glow, chromatic aberration, first blurred metre, last one
uniform vec4 vignette;      // colour, strength
uniform vec4 film;          // grain, seed, softness of the vignette, blur
out vec4 result;

float hash(vec2 p) {
    p = fract(p * vec2(123.34, 456.21));
    p += dot(p, p + 45.32);
    return fract(p.x * p.y);
}

vec3 graded(vec3 c) {
    // More steps for dark colours, where eyes see more.
    vec3 share = sqrt(c * 1.0006 / (c + 0.3)) * 31.0;
    float square = min(floor(share.b), 30.0);
    vec2 at = vec2(share.r + square * 32.0, share.g) + 0.5;
    return mix(texture(colors, at / vec2(1024.0, 32.0)).rgb, texture(colors, (at + vec2(32.0, 0.0)) / vec2(1024.0, 32.0)).rgb, share.b - square);
}

#ifdef FOCUS
uniform sampler2D depth;
uniform vec4 lens;          // near, far, first depth, depth range

float metresAhead(float depth) {
    return lens.x * lens.y / max(lens.y - (depth - lens.z) / lens.w * (lens.y - lens.x), 1e-4);
}

vec3 soften(vec2 at, vec3 sharp) {
    float far = metresAhead(texture(depth, at).r);
    float radius = clamp((far - lensing.z) / max(lensing.w - lensing.z, 0.01), 0.0, 1.0) * film.w;
    if (radius < 0.02) return sharp;
    vec2 size = vec2(textureSize(picture, 0));
    vec3 sum = sharp;
    float whole = 1.0;
    for (int i = 0; i < 24; i++) {
        float angle = float(i) * 2.39996, ring = sqrt((float(i) + 0.5) / 24.0);
        vec2 there = at + vec2(cos(angle), sin(angle)) * ring * radius * 0.007 * vec2(size.y / size.x, 1.0);
        // What is near and sharp must not bleed into what lies behind it.
        float weight = metresAhead(texture(depth, there).r) > min(far, lensing.w) * 0.8 ? 1.0 : 0.0;
        sum += min(texture(picture, there).rgb, vec3(12.0)) * weight;
        whole += weight;
    }
    return sum / whole;
}
#endif

void main() {
    vec2 off = uv - 0.5;
    #ifdef EVEN // pixel by pixel, there is nothing to smooth
    vec4 middle = texelFetch(picture, ivec2(gl_FragCoord.xy), 0);
    #else
    vec4 middle = texture(picture, uv);
    #endif
    vec3 c = middle.rgb;
    #ifdef FRINGES
    vec2 split = off * lensing.y * 0.03 * dot(off, off);
    c = vec3(texture(picture, uv + split).r, c.g, texture(picture, uv - split).b);
    #endif
    #ifdef SEE_THROUGH
    // Flashes and fire cover nothing, yet they are to be seen before whatever the picture is laid over: light counts as much as it shines.
    float light = max(c.r, max(c.g, c.b));
    float beyond = clamp((light - middle.a) / max(light, 0.0001), 0.0, 1.0);
    float opacity = mix(middle.a, max(middle.a, (pow(min(light, 0.99) + 0.01, 0.45) - 0.126) / 0.874), beyond);
    c /= max(max(middle.a, min(light, 1.0)), 0.004);
    #endif
    #ifdef FOCUS
    c = soften(uv, c);
    #endif
    #ifdef GLOW
    c += texture(glow, uv).rgb * lensing.x;
    #endif
    c = graded(max(c, 0.0));
    float edge = smoothstep(0.75 - film.z * 0.5, 1.15, length(off * vec2(1.15, 1.0)) * 1.6);
    c = mix(c, vignette.rgb, edge * vignette.a);
    #ifdef GRAIN
    c += (hash(gl_FragCoord.xy * 0.731 + film.y) - 0.5) * min(film.x * 0.5, 0.045 + film.x * 0.06) * (1.2 - c.g); // a little of it is seen already
    #endif
    c += (hash(gl_FragCoord.xy + 0.37) - 0.5) / 255.0; // hides the steps of 8-bit skies
    #ifdef SEE_THROUGH
    result = vec4(clamp(c, 0.0, 1.0) * opacity, opacity);
    #else
    result = vec4(c, 1.0);
    #endif
}
