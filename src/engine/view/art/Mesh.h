#pragma once

#include "engine/base/maths/Transforms.h"
#include "engine/tree/assets/Asset.h"

#include <cstdint>
#include <vector>

// Triangles as plain data, shared by all that show them. The corners of a triangle run clockwise seen from
// its front. Edit the lists, then Apply.
class Mesh : public Asset
{
public:
    static constexpr AssetKind assetKind = AssetKind::Mesh;

    std::vector<Vec3f> vertices;
    std::vector<uint32_t> indices;
    // The following have one entry a vertex, or none at all. Without normals the light does not count.
    std::vector<Vec3f> normals;
    std::vector<uint32_t> colors; // red in the lowest byte; white when there are none
    std::vector<Vec2f> uv;
    // The first index of each part after the first one. Part 2 is drawn with the renderer's material 2.
    std::vector<uint32_t> partStarts;

    // Faces that share vertices come out smooth, faces with vertices of their own flat.
    void RecalculateNormals();
    void Apply();
    uint32_t Version() const { return version; }
    // As of the last Apply.
    const Bounds& Box() const { return box; }
    bool IsSound() const { return sound; }
    // Each triangle has one colour and one normal, so nothing needs to be blended across it.
    bool IsFaceted() const { return faceted; }

private:
    Bounds box;
    uint32_t version = 0;
    bool sound = false;
    bool faceted = false;
};
