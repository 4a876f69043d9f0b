// Where the solid things of the picture are, and how they face, as the eye sees them.
uniform sampler2D depth;
uniform vec2 halfPicture;

// Smaller pictures look between two pixels, where rounding would take now the one, now the other.
vec2 middleOfPixel(vec2 at) {
    vec2 size = vec2(textureSize(depth, 0));
    return (floor(at * size) + 0.5) / size;
}

vec3 placeOf(vec2 at) {
    at = middleOfPixel(at);
    float ahead = metresAhead(texture(depth, at).r);
    return vec3((at * 2.0 - 1.0) * halfPicture * ahead, ahead);
}

// By the flatter neighbour on each side, so that edges don't bend the surface.
vec3 facingOf(vec3 here, vec2 at) {
    at = middleOfPixel(at);
    vec2 pixel = 1.0 / vec2(textureSize(depth, 0));
    vec3 left = here - placeOf(at - vec2(pixel.x, 0)), right = placeOf(at + vec2(pixel.x, 0)) - here;
    vec3 down = here - placeOf(at - vec2(0, pixel.y)), up = placeOf(at + vec2(0, pixel.y)) - here;
    return normalize(cross(abs(down.z) < abs(up.z) ? down : up, abs(left.z) < abs(right.z) ? left : right));
}
