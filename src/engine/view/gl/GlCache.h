#pragma once

#include "engine/view/art/Mesh.h"
#include "engine/view/gl/GlTexture.h"

#include <cstdint>
#include <unordered_map>
#include <vector>

struct GlMesh
{
    uint32_t vertexArray = 0;
    uint32_t vertices = 0;
    uint32_t indices = 0;
    // Part k covers the indices from partEdges[k] to partEdges[k + 1].
    std::vector<uint32_t> partEdges;

    void Delete() const;
};

// The GPU's copies of meshes and textures: made or renewed when drawn, dropped after their originals died.
class GlCache
{
public:
    GlCache();
    ~GlCache();
    GlCache(const GlCache&) = delete;
    GlCache& operator=(const GlCache&) = delete;

    const GlMesh& Get(const Mesh& mesh);
    // None is a white pixel.
    uint32_t Get(const Texture* texture);
    const GlTexture& GetTarget(const RenderTexture& texture);
    void DropDead();

private:
    template <class T>
    struct Entry
    {
        T value;
        Handle handle;
        uint32_t version = 0;
    };
    template <class T>
    using Entries = std::unordered_map<uint64_t, Entry<T>>;

    Entries<GlMesh> meshes;
    Entries<GlTexture> textures;
    uint32_t white = 0;
};
