#pragma once

#include "game/terrain/areas/InfluenceMap.h"

namespace Qel {

// Shows a percentage for each cell. Ready 8 late updates after SetData.
class Heatmap : public InfluenceMap
{
public:
    static const FieldTable& Fields();

    void OnLateUpdate() override;

    // For trying out materials: one random byte a pixel.
    std::vector<uint8_t> MockData(const Texture& texture) const;

    Ref<Material> heatmapMaterial;

private:
    enum class Status
    {
        None,
        Analysis,
        Handle,
        Make,
        Blur,
        Heat,
        Clear,
        Result,
        Render
    };

    void Restart() override { status = Status::Analysis; }

    Status status = Status::None;
};

}
