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
        ImageSolid,   // with a texture
        PaintedSolid, // also with holes or premultiplied colours
        Loose,        // quads in the world without light, in the same three ways
        ImageLoose,
        PaintedLoose,
        FacetedSolid, // plain, with one colour for each triangle
        FacetedLoose,
        Flat,      // triangles of the interface, in pixels
        FlatImage, // with a texture
        Blur,      // the image passes
        CleanUp,
        Merge,
        Heat
    };
    static constexpr size_t kinds = 14;
    explicit GlProgram(Kind kind);
    ~GlProgram();
    GlProgram(const GlProgram&) = delete;
    GlProgram& operator=(const GlProgram&) = delete;

    void Use() const;
    // Of the program in use; names that a shader lacks are ignored.
    void Set(const char* name, const Mat4& value) const;
    void Set(const char* name, Vec4f value) const;
    void Set(const char* name, float value) const;
    void SetUnit(const char* sampler, int unit) const;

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
