// What all shaders of a camera share. Matrices come as .NET lays them out: a point is multiplied from the right.
// The world is lit in linear light; authored colours arrive in sRGB.

layout(std140) uniform Frame {
    mat4 view;
    mat4 projection;
    mat4 viewProjection;
    mat4 sunNear;       // into the sharp shadow map around the camera
    mat4 sunFar;        // into the wide one
    mat4 skyMap;        // into the map of what stands under the open sky
    vec4 eye;           // w seconds
    vec4 sunWay;        // towards the sun, w strength of its shadows
    vec4 sunLight;      // linear, w texel of the shadow maps
    vec4 skyLight;      // ambient from above, w share that is left indoors
    vec4 sideLight;     // w metres around the eye that have sharp shadows
    vec4 groundLight;   // w cosine of half the sun's width
    vec4 fogColor;      // w 0 none, 1 linear, 2 exponential
    vec4 fogRange;      // start, end, density, fall-off with height
    vec4 skyTop;        // w sun disc
    vec4 skyHorizon;    // w clouds
    vec4 skyGround;     // w stars
    vec4 grid;          // lamp cells across, up and ahead, w nearest
    vec4 screen;        // size in pixels, first pixel
    vec4 lens;          // near, far, first depth, depth range
    vec4 flags;         // lamps, shadow maps in use, sky map in use, wetness
    vec4 lamps;         // count, w slices a logarithm
    vec4 front;         // storm on one side of the sky: towards its middle along x and z, how high it stands, 0 none; w how far clouds have drifted
    vec4 flash;         // lightning: towards it, w how bright
    vec4 fillWay;       // towards the second sun, which casts no shadows
    vec4 fillLight;     // linear, w makes of a normal how much deeper its surface lies one texel on in the wide map
    vec4 dayStart;      // where the daylight in rooms is known from, w 0 for nowhere
    vec4 daySize;       // and how far
};

#define seconds eye.w

vec3 toLinear(vec3 c) { return c * (c * (c * 0.305306011 + 0.682171111) + 0.012522878); }

vec3 toSrgb(vec3 c) { return max(1.055 * pow(max(c, vec3(0.0)), vec3(0.416666667)) - 0.055, vec3(0.0)); }

float hash(vec2 p) {
    p = fract(p * vec2(123.34, 456.21));
    p += dot(p, p + 45.32);
    return fract(p.x * p.y);
}

float noise(vec2 p) {
    vec2 i = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    return mix(mix(hash(i), hash(i + vec2(1, 0)), f.x), mix(hash(i + vec2(0, 1)), hash(i + vec2(1, 1)), f.x), f.y);
}

// Metres ahead of the eye, from what a depth texture holds.
float metresAhead(float depth) {
    float z = (depth - lens.z) / lens.w;
    return lens.x * lens.y / max(lens.y - z * (lens.y - lens.x), 1e-4);
}

// The sky without its clouds.
vec3 skyColor(vec3 way) {
    float up = way.y;
    vec3 c = up > 0.0 ? mix(skyHorizon.rgb, skyTop.rgb, pow(min(up * 1.15, 1.0), 0.55)) : mix(skyHorizon.rgb, skyGround.rgb, min(-up * 4.0, 1.0));
    float towards = max(dot(way, sunWay.xyz), 0.0);
    float t2 = towards * towards, t6 = t2 * t2 * t2, t48 = t6 * t6; t48 *= t48; t48 *= t48;
    return c + sunLight.rgb * (0.10 * t6 + 0.16 * t48) * smoothstep(-0.25, 0.1, sunWay.y + 0.2);
}

// How much haze lies before a point, and its colour, which warms up towards the sun.
vec4 fogAt(vec3 point) {
    if (fogColor.w < 0.5) return vec4(0.0);
    vec3 way = point - eye.xyz;
    float away = length(way), thick = away * fogRange.z;
    float amount = fogColor.w < 1.5 ? clamp((away - fogRange.x) / max(fogRange.y - fogRange.x, 0.001), 0.0, 1.0) : 1.0 - exp(-thick * thick);
    if (fogRange.w > 0.0) amount *= exp(-max(point.y, 0.0) * fogRange.w);
    float sun = max(dot(way, sunWay.xyz) / max(away, 0.001), 0.0);
    sun *= sun; sun *= sun; sun *= sun;
    vec3 color = fogColor.rgb;
    #ifndef FAST
    // Fog that ends somewhere leaves nothing but the sky behind it, and that is another one higher up.
    if (fogColor.w < 1.5) color = mix(skyColor(way / max(away, 0.001)), color, exp(-max(way.y / max(away, 0.001), 0.0) * 9.0) * 0.85);
    #endif
    return vec4(color + sunLight.rgb * sun * 0.12, amount);
}

// Haze hides smoke behind its own colour, but the sky above the horizon has another one: there smoke gets thin instead, or it would hang before the sky like pale discs.
// Takes what is left of the haze, gives the share of the smoke that is.
float thinnedBy(inout vec4 fog, vec3 point) {
    float high = smoothstep(0.0, 0.12, normalize(point - eye.xyz).y), left = 1.0 - fog.a * high;
    fog.a *= 1.0 - high;
    return left;
}

vec3 applyFog(vec3 color, vec3 point) {
    vec4 fog = fogAt(point);
    return mix(color, fog.rgb, fog.a);
}
