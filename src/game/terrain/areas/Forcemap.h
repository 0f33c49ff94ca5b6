#pragma once

#include "engine/view/renderers/SpriteRenderer.h"
#include "game/terrain/areas/InfluenceMap.h"

#include <array>

namespace Qel {

// Shows which of the sides 1 to 3 holds each cell. Ready 13 late updates after SetData.
class Forcemap : public InfluenceMap
{
public:
    static const FieldTable& Fields();

    void OnLateUpdate() override;

    // Pictures of the grid's size laid over each other: the last pixel that is not clear wins.
    std::unique_ptr<Texture> Merge(std::span<const Texture* const> textures) const;
    // For trying out materials: one byte a pixel, 255 in about every eighth.
    std::vector<uint8_t> MockData(const Texture& texture, int32_t value) const;
    // Merges and cleans the sides of the last refresh once more, and scales the sprite to the map.
    void Mock();

    int32_t times = 1;
    Ref<Material> fource1;
    Ref<Material> fource2;
    Ref<Material> fource3;
    Ref<Material> mergeMaterial;
    Ref<SpriteRenderer> spriteRenderer;

private:
    enum class Status
    {
        None,
        Analysis,
        Make,
        Handle,
        MakeOther,
        Merge,
        Blur,
        Clear,
        Result,
        Render
    };

    struct Side
    {
        std::vector<uint8_t> mask;
        std::unique_ptr<Texture> source;
        std::unique_ptr<RenderTexture> coloured;
    };

    void Restart() override { status = Status::Analysis; }
    void Analysis();
    void Colour(size_t side);
    const Material* MergeMaterial();

    std::array<Side, 3> sides;
    size_t nextSide = 0;
    Status status = Status::None;
};

}
