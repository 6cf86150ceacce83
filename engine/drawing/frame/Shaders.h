/*
 * The one pair of shaders behind all drawing, as text in which EFFECTS, SHAPE and LETTERS switch
 * parts on. Both must be compiled with the same defines, since the varyings have to match.
 */
#pragma once

namespace engine::shaders {

// Multiplies the colour by its alpha, then lowers only the alpha for added light: at a `mode.x` of
// 255 it is 0, and blending just adds. In the tone, 64 leaves saturation and value as they are,
// and a hue of 128 is half a turn.
inline constexpr char Vertex[] = R"(
attribute vec2 position;
attribute vec2 pictureAt;
attribute vec4 color;
attribute vec3 mode;   // light that is added, sharpness, whether it is a letter
attribute vec4 tone;   // hue, saturation, value
attribute vec4 placeAt;  // in the whole picture; shine, part of the circle
uniform vec3 viewX, viewY;
varying vec2 at;
varying vec4 tint;
varying vec2 chosen;  // alpha before light is added, choice of smaller copies
#ifdef LETTERS
varying vec3 letter;  // place on their page, whether it is one
#endif
#ifdef EFFECTS
varying vec4 place;
varying vec3 turned;
#endif
void main()
{
    gl_Position = vec4(dot(viewX, vec3(position, 1.0)), dot(viewY, vec3(position, 1.0)), 0.0, 1.0);
    at = pictureAt;
#ifdef LETTERS
    // Where the other page isn't wanted it is read at one place, which costs next to nothing.
    at *= 1.0 - mode.z;
    letter = vec3(pictureAt * mode.z, mode.z);
#endif
    tint = vec4(color.rgb * color.a, color.a * (1.0 - mode.x / 255.0));
    // A little sharper than the hardware's choice.
    chosen = vec2(color.a, -0.6 - mode.y / 16.0);
#ifdef EFFECTS
    place = placeAt;
    turned = vec3(tone.x * 6.2831853 / 256.0, tone.y / 64.0, tone.z / 64.0);
#endif
}
)";

// A shape discards what is fainter than the cutoff in `tint.a`, so an alpha of 0.3 at a cutoff of
// 0.5 leaves the stencil alone. Effects limit colours to the alpha from before light was added, or
// added light would be cut to nothing. The circle starts at the middle of the side where `place.y`
// is 0 and runs towards `place.x` of 1: a `place.w` of 0.25 ends there, and 0 shows nothing.
inline constexpr char Fragment[] = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec2 at;
varying vec4 tint;
varying vec2 chosen;
#ifdef LETTERS
varying vec3 letter;
uniform sampler2D letters;
#endif
#ifdef EFFECTS
varying vec4 place;
varying vec3 turned;
#endif
uniform sampler2D page;
void main()
{
    vec4 picture = texture2D(page, at, chosen.y);
#ifdef LETTERS
    picture = mix(picture, vec4(texture2D(letters, letter.xy).a), letter.z);
#endif
#ifdef SHAPE
    if (picture.a < tint.a || picture.a == 0.0) discard;
    gl_FragColor = picture;
#else
    vec4 result = picture * tint;
#ifdef EFFECTS
    float alpha = picture.a * chosen.x;
    vec3 color = result.rgb;
    if (turned.x > 0.0) {
        float c = cos(turned.x), s = sin(turned.x);
        vec3 axis = vec3(0.57735);
        color = color * c + cross(axis, color) * s + axis * dot(axis, color) * (1.0 - c);
    }
    float grey = dot(color, vec3(0.299, 0.587, 0.114));
    color = mix(vec3(grey), color, turned.y) * turned.z;
    if (place.z > 0.0) {
        float away = place.x + place.y * 0.35 - (place.z * 1.75 - 0.2);
        float band = clamp(1.0 - abs(away) / 0.2, 0.0, 1.0);
        color += alpha * 0.65 * band * band * (3.0 - 2.0 * band);
    }
    result.rgb = clamp(color, 0.0, alpha);
    if (place.w < 1.0) {
        vec2 arm = place.xy - 0.5;
        float turn = atan(-arm.x, arm.y) / 6.2831853 + 0.5;
        result *= clamp((place.w - turn) * 6.2831853 * length(arm) * 60.0 + 0.5, 0.0, 1.0) * step(0.0001, place.w);
    }
#endif
    gl_FragColor = result;
#endif
}
)";

}  // namespace engine::shaders
