/*
 * Builds shader programs and sets their uniforms and the blending. GlPrograms makes a program at
 * the first use of its kind and keeps it, so references to it last as long as GlPrograms does. The
 * constructor picks a pair of sources from a table, compiles both and links them. Use has to come
 * before Set, which writes to the program in use.
 */
#include "engine/view/gl/GlProgram.h"

#include "engine/base/Log.h"
#include "engine/view/gl/GlShaders.h"

#include <epoxy/gl.h>

#include <iterator>
#include <stdexcept>

namespace {

struct Shaders
{
    const char* corners;
    const char* points;
    bool isFaceted = false;
};

// The kind is the index, so the rows must keep the order of GlProgram::Kind. The assertion below
// checks only their number.
constexpr Shaders shaders[] = {
    {GlShaders::solidCorners, GlShaders::plainPoints},
    {GlShaders::solidCorners, GlShaders::imagePoints},
    {GlShaders::solidCorners, GlShaders::paintedPoints},
    {GlShaders::looseCorners, GlShaders::plainPoints},
    {GlShaders::looseCorners, GlShaders::imagePoints},
    {GlShaders::looseCorners, GlShaders::paintedPoints},
    {GlShaders::solidCorners, GlShaders::plainPoints, true},
    {GlShaders::looseCorners, GlShaders::plainPoints, true},
    {GlShaders::flatCorners, GlShaders::plainPoints},
    {GlShaders::flatCorners, GlShaders::imagePoints},
    {GlShaders::flatCorners, GlShaders::blurPoints},
    {GlShaders::flatCorners, GlShaders::cleanUpPoints},
    {GlShaders::flatCorners, GlShaders::mergePoints},
    {GlShaders::flatCorners, GlShaders::heatPoints},
};
static_assert(std::size(shaders) == GlProgram::kinds);

// Numbers other than 0, 5 and 10 all give GL_ONE, so 1 needs no case.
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

uint32_t Compile(uint32_t kind, const char* source, bool isFaceted)
{
    const uint32_t shader = glCreateShader(kind);
    // The version has to stand first, so the sources must not bring their own. With SHADE as flat,
    // a value is taken from one corner for the whole triangle instead of being blended between
    // three.
    const char* parts[] = {"#version 330 core\n", isFaceted ? "#define SHADE flat\n" : "#define SHADE\n",
                           source};
    glShaderSource(shader, 3, parts, nullptr);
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
    // Both stages get the same isFaceted, since the qualifiers of what passes between them must
    // agree.
    for (const uint32_t shader : {Compile(GL_VERTEX_SHADER, own.corners, own.isFaceted),
                                  Compile(GL_FRAGMENT_SHADER, own.points, own.isFaceted)})
    {
        glAttachShader(id, shader);
        // This only marks the shader: it lives on until the program it is attached to is deleted.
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
    // An unknown name gives location -1, which OpenGL ignores. GL_FALSE means that the matrix is
    // already stored column by column.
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

void GlProgram::SetUnit(const char* sampler, int unit) const
{
    glUniform1i(glGetUniformLocation(id, sampler), unit);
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
    // Alpha adds up by a rule of its own: 0.5 drawn over 0.5 gives 0.5 + 0.5 * 0.5 = 0.75, where
    // weighting by source alpha would give just 0.5.
    glBlendFuncSeparate(BlendFactor(surface.sourceBlend), BlendFactor(surface.targetBlend), GL_ONE,
                        GL_ONE_MINUS_SRC_ALPHA);
}
