#pragma once

#include "engine/base/Color.h"
#include "engine/base/Transforms.h"

#include <cstdint>

// A compiled pair of shaders. Attributes have fixed places, see GlProgram.cpp.
class GlProgram
{
public:
    enum class Kind
    {
        Solid, // instanced meshes in the scene's light
        Loose, // quads in the world, in their own colours
        Stamp, // quads in the world that show pictures as they are
        Flat   // triangles of the interface, in pixels
    };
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
