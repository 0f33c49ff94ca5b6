/*
 * Holds the GLSL bodies that programs are put together from: corner shaders place vertices, point
 * shaders colour pixels. The two halves meet in surface, a colour with alpha, and place, a texture
 * coordinate, so a pair has to agree on these names and types. SHADE is not a word of GLSL and has
 * to be defined before the text is compiled.
 */
#pragma once

// The shaders' sources: "corners" run for each vertex, "points" for each pixel. SHADE is "flat" or nothing.
namespace GlShaders {

// The light is worked out at the corners: flat faces have corners of their own, and a software renderer has
// far fewer corners than pixels.
inline constexpr const char* solidCorners = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normal; // and the material slot in quarters
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 uv;
layout(location = 4) in vec4 row0;
layout(location = 5) in vec4 row1;
layout(location = 6) in vec4 row2;
layout(location = 7) in vec4 tint0;
layout(location = 8) in vec4 tint1;
layout(location = 9) in vec4 tint2;
layout(location = 10) in vec4 tint3;
uniform mat4 worldToClip;
uniform vec4 eye;
uniform vec4 ambient;
uniform vec4 sun;
uniform vec4 toSun;
uniform vec4 horizon;
uniform vec4 fade; // where it begins, and one over its length
SHADE out vec4 surface;
out vec2 place;
void main()
{
    vec4 local = vec4(position, 1.0);
    vec3 world = vec3(dot(row0, local), dot(row1, local), dot(row2, local));
    gl_Position = worldToClip * vec4(world, 1.0);
    place = uv;

    vec4 tint = normal.w < 0.125 ? tint0 : normal.w < 0.375 ? tint1 : normal.w < 0.625 ? tint2 : tint3;
    vec4 own = color * tint;
    // The matrix of cofactors turns normals rightly also where the placement stretches.
    vec3 up = vec3(dot(cross(row1.xyz, row2.xyz), normal.xyz), dot(cross(row2.xyz, row0.xyz), normal.xyz),
                   dot(cross(row0.xyz, row1.xyz), normal.xyz));
    float size = dot(up, up);
    vec3 lit = ambient.rgb + sun.rgb * max(0.0, dot(up, toSun.xyz) * inversesqrt(max(size, 1e-30)));
    vec3 shown = size > 0.0 ? min(own.rgb * lit, 1.0) : own.rgb;
    float away = size > 0.0 ? clamp((distance(world, eye.xyz) - fade.x) * fade.y, 0.0, 1.0) : 0.0;
    surface = vec4(mix(shown, horizon.rgb, away), own.a);
}
)";

// Positions are in world space already, and the colour goes out without light or fade. Colour and
// uv keep the locations they have in solidCorners; 1 stays free, as there is no normal.
inline constexpr const char* looseCorners = R"(
layout(location = 0) in vec3 position;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 uv;
uniform mat4 worldToClip;
SHADE out vec4 surface;
out vec2 place;
void main()
{
    gl_Position = worldToClip * vec4(position, 1.0);
    surface = color;
    place = uv;
}
)";

// Turns pixels into clip space, with 0 at the left and bottom: in a picture 800 wide, x = 200
// gives 200 / 800 * 2 - 1 = -0.5. Neither part of pixels.xy may be 0.
inline constexpr const char* flatCorners = R"(
layout(location = 0) in vec2 position;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 uv;
uniform vec4 pixels;
out vec4 surface;
out vec2 place;
void main()
{
    gl_Position = vec4(position / pixels.xy * 2.0 - 1.0, 0.0, 1.0);
    surface = color;
    place = uv;
}
)";

// With SHADE as "flat" a triangle takes the colour of one corner instead of blending three.
inline constexpr const char* plainPoints = R"(
SHADE in vec4 surface;
out vec4 result;
void main()
{
    result = surface;
}
)";

// Textures that GlTexture stores with one channel read as white with alpha, so here they come out
// in the colour of surface.
inline constexpr const char* imagePoints = R"(
in vec4 surface;
in vec2 place;
uniform sampler2D image;
out vec4 result;
void main()
{
    result = surface * texture(image, place);
}
)";

// The cutout is compared after the alpha of surface is multiplied in: 0.8 in the image and 0.5 in
// surface make 0.4, which a cutout of 0.5 drops. A dropped pixel writes no depth either.
inline constexpr const char* paintedPoints = R"(
in vec4 surface;
in vec2 place;
uniform sampler2D image;
uniform float cutout;
uniform float premultiplied;
out vec4 result;
void main()
{
    vec4 own = surface * texture(image, place);
    if (own.a < cutout)
        discard;
    result = vec4(own.rgb * mix(1.0, own.a, premultiplied), own.a);
}
)";

// Colours are weighted by their alpha, or clear pixels would darken the edges.
inline constexpr const char* blurPoints = R"(
in vec4 surface;
in vec2 place;
uniform sampler2D image;
uniform vec4 reach;
out vec4 result;
void main()
{
    vec4 sum = vec4(0.0);
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
        {
            vec4 one = texture(image, place + vec2(x, y) * reach.xy);
            sum += vec4(one.rgb, 1.0) * one.a * float((2 - abs(x)) * (2 - abs(y)));
        }
    result = surface * vec4(sum.rgb / max(sum.a, 1e-6), sum.a / 16.0);
}
)";

// The median of a pixel and its four neighbours, channel by channel.
inline constexpr const char* cleanUpPoints = R"(
in vec4 surface;
in vec2 place;
uniform sampler2D image;
uniform vec4 reach;
out vec4 result;
void main()
{
    vec4 a = texture(image, place - reach.xz), b = texture(image, place + reach.xz);
    vec4 c = texture(image, place - reach.zy), d = texture(image, place + reach.zy);
    vec4 low = max(min(a, b), min(c, d)), high = min(max(a, b), max(c, d));
    result = surface * clamp(texture(image, place), min(low, high), max(low, high));
}
)";

// Lays image at the bottom and _Tex3 on top. Meanwhile sum holds colours multiplied by alpha: red
// at alpha 0.5 over nothing is (0.5, 0, 0, 0.5). The last division gives (1, 0, 0) back, and its
// lower bound avoids 0 / 0 where all four are clear.
inline constexpr const char* mergePoints = R"(
in vec4 surface;
in vec2 place;
uniform sampler2D image, _Tex1, _Tex2, _Tex3;
out vec4 result;
vec4 over(vec4 below, vec4 above)
{
    return mix(below, vec4(above.rgb, 1.0), above.a);
}
void main()
{
    vec4 sum = over(vec4(0.0), texture(image, place));
    sum = over(over(over(sum, texture(_Tex1, place)), texture(_Tex2, place)), texture(_Tex3, place));
    result = surface * vec4(sum.rgb / max(sum.a, 1e-6), sum.a);
}
)";

// Red times alpha is the weight: 0 gives cold, 1 gives surface, 0.5 the middle of both, alpha
// included.
inline constexpr const char* heatPoints = R"(
in vec4 surface;
in vec2 place;
uniform sampler2D image;
uniform vec4 cold;
out vec4 result;
void main()
{
    vec4 own = texture(image, place);
    result = mix(cold, surface, own.r * own.a);
}
)";

}
