// Doubles a picture softly; added onto the next larger one.
in vec2 uv;
uniform sampler2D picture;
uniform vec2 texel;
uniform float strength;
out vec4 result;

void main() {
    vec3 c = texture(picture, uv).rgb * 4.0;
    c += (texture(picture, uv + vec2(texel.x, 0)).rgb + texture(picture, uv - vec2(texel.x, 0)).rgb) * 2.0;
    c += (texture(picture, uv + vec2(0, texel.y)).rgb + texture(picture, uv - vec2(0, texel.y)).rgb) * 2.0;
    c += texture(picture, uv + texel).rgb + texture(picture, uv - texel).rgb;
    c += texture(picture, uv + vec2(texel.x, -texel.y)).rgb + texture(picture, uv + vec2(-texel.x, texel.y)).rgb;
    result = vec4(c / 16.0 * strength, 1.0);
}
