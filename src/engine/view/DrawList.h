#pragma once

#include "engine/base/Ref.h"
#include "engine/base/maths/Vectors.h"
#include "engine/view/art/Texture.h"

#include <cstdint>
#include <vector>

struct FlatVertex
{
    Vec2f position; // pixels from the bottom left
    Vec2f uv;
    uint32_t color; // red in the lowest byte
};

// Flat triangles in drawing order: what the interface hands to the renderer. Neighbours that share texture
// and clip become one draw call.
class DrawList
{
public:
    struct Batch
    {
        // None draws plain colour; an Alpha8 texture covers the colour with its alpha.
        const Texture* texture = nullptr;
        RectI clip;
        uint32_t firstIndex = 0;
        uint32_t indexCount = 0;
    };

    void Clear();
    // The batch that the next triangles go to.
    void Use(const Texture* texture, RectI clip);
    void Quad(const FlatVertex (&corners)[4]); // counter-clockwise
    void Triangles(const std::vector<FlatVertex>& corners, const std::vector<uint32_t>& order);

    const std::vector<FlatVertex>& Vertices() const { return vertices; }
    const std::vector<uint32_t>& Indices() const { return indices; }
    const std::vector<Batch>& Batches() const { return batches; }

private:
    std::vector<FlatVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<Batch> batches;
};
