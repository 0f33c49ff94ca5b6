#pragma once

#include "engine/base/maths/Transforms.h"
#include "engine/view/art/Material.h"

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

// A compiled pair of shaders. Attributes have fixed places, see GlProgram.cpp.
class GlProgram
{
public:
    // A software renderer pays for every line of a shader at every pixel, taken or not: hence the plain ones.
    enum class Kind
    {
        Solid,        // instanced meshes in the scene's light, in plain colours
        PaintedSolid, // with a texture, holes or premultiplied colours
        Loose,        // quads in the world, painted likewise, without light
        Layer,        // a picture that covers everything, at the depth that its alpha tells
        Flat,         // triangles of the interface, in pixels
        FlatImage     // with a texture
    };
    static constexpr size_t kinds = 6;
    explicit GlProgram(Kind kind);
    ~GlProgram();
    GlProgram(const GlProgram&) = delete;
    GlProgram& operator=(const GlProgram&) = delete;

    void Use() const;
    // Of the program in use; names that a shader lacks are ignored.
    void Set(const char* name, const Mat4& value) const;
    void Set(const char* name, Vec4f value) const;
    void Set(const char* name, float value) const;

private:
    uint32_t id = 0;
};

// All programs, each made when it is first needed.
class GlPrograms
{
public:
    const GlProgram& Use(GlProgram::Kind kind);

private:
    std::array<std::unique_ptr<GlProgram>, GlProgram::kinds> programs;
};

// How new pixels mix with what is there.
void SetBlend(const Material::Surface& surface);
