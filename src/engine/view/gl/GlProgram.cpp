#include "engine/view/gl/GlProgram.h"

#include "engine/base/Log.h"

#include <epoxy/gl.h>

#include <iterator>
#include <stdexcept>

namespace {

// The light is worked out at the corners: flat faces have corners of their own, and a software renderer has
// far fewer corners than pixels.
constexpr const char* solidCorners = R"(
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
out vec4 surface;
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

constexpr const char* looseCorners = R"(
layout(location = 0) in vec3 position;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 uv;
uniform mat4 worldToClip;
out vec4 surface;
out vec2 place;
void main()
{
    gl_Position = worldToClip * vec4(position, 1.0);
    surface = color;
    place = uv;
}
)";

constexpr const char* layerCorners = R"(
void main()
{
    // One triangle with the whole picture in it.
    gl_Position = vec4(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0, 0.0, 1.0);
}
)";

constexpr const char* layerPoints = R"(
uniform sampler2D image;
uniform vec4 range; // see GlStamps::Show
out vec4 result;
void main()
{
    vec4 own = texelFetch(image, ivec2(gl_FragCoord.xy), 0);
    if (own.a == 0.0)
        discard;
    gl_FragDepth = range.z - range.w / (range.x - own.a * range.y);
    result = vec4(own.rgb, 1.0);
}
)";

constexpr const char* flatCorners = R"(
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

constexpr const char* plainPoints = R"(
in vec4 surface;
out vec4 result;
void main()
{
    result = surface;
}
)";

constexpr const char* imagePoints = R"(
in vec4 surface;
in vec2 place;
uniform sampler2D image;
out vec4 result;
void main()
{
    result = surface * texture(image, place);
}
)";

constexpr const char* paintedPoints = R"(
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

struct Shaders
{
    const char* corners;
    const char* points;
};

constexpr Shaders shaders[] = {{solidCorners, plainPoints},   {solidCorners, paintedPoints},
                               {looseCorners, paintedPoints}, {layerCorners, layerPoints},
                               {flatCorners, plainPoints},    {flatCorners, imagePoints}};
static_assert(std::size(shaders) == GlProgram::kinds);

uint32_t BlendFactor(int32_t factor)
{
    switch (factor)
    {
    case 0:
        return GL_ZERO;
    case 5:
        return GL_SRC_ALPHA;
    case 10:
        return GL_ONE_MINUS_SRC_ALPHA;
    default:
        return GL_ONE;
    }
}

uint32_t Compile(uint32_t kind, const char* source)
{
    const uint32_t shader = glCreateShader(kind);
    const char* parts[] = {"#version 330 core\n", source};
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    int compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (!compiled)
    {
        char text[1024] = "";
        glGetShaderInfoLog(shader, sizeof text, nullptr, text);
        throw std::logic_error(Format("A shader does not compile: {0}", text));
    }
    return shader;
}

}

GlProgram::GlProgram(Kind kind) : id(glCreateProgram())
{
    const Shaders& own = shaders[size_t(kind)];
    for (const uint32_t shader :
         {Compile(GL_VERTEX_SHADER, own.corners), Compile(GL_FRAGMENT_SHADER, own.points)})
    {
        glAttachShader(id, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(id);
}

GlProgram::~GlProgram()
{
    glDeleteProgram(id);
}

void GlProgram::Use() const
{
    glUseProgram(id);
}

void GlProgram::Set(const char* name, const Mat4& value) const
{
    glUniformMatrix4fv(glGetUniformLocation(id, name), 1, GL_FALSE, value.m);
}

void GlProgram::Set(const char* name, Vec4f value) const
{
    glUniform4f(glGetUniformLocation(id, name), value.x, value.y, value.z, value.w);
}

void GlProgram::Set(const char* name, float value) const
{
    glUniform1f(glGetUniformLocation(id, name), value);
}

const GlProgram& GlPrograms::Use(GlProgram::Kind kind)
{
    auto& program = programs[size_t(kind)];
    if (!program)
        program = std::make_unique<GlProgram>(kind);
    program->Use();
    return *program;
}

void SetBlend(const Material::Surface& surface)
{
    if (surface.sourceBlend == 1 && surface.targetBlend == 0)
        glDisable(GL_BLEND);
    else
        glEnable(GL_BLEND);
    glBlendFuncSeparate(BlendFactor(surface.sourceBlend), BlendFactor(surface.targetBlend), GL_ONE,
                        GL_ONE_MINUS_SRC_ALPHA);
}
