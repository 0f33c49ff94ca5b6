/*
 * Turns a grid of percentages into a heat picture, one stage per late update. Restart sets the
 * status to Analysis, and OnLateUpdate then scales the data, uploads it as a texture, blurs it and
 * colours it before the closing stages of InfluenceMap.
 */
#include "game/terrain/areas/Heatmap.h"

#include "engine/base/maths/Random.h"
#include "framework/core/geometry/EngineTools.h"

#include <algorithm>

namespace Qel {

const FieldTable& Heatmap::Fields()
{
    static const FieldTable table = FieldTable::Of<Heatmap>("Heatmap").Base<InfluenceMap>().Add(
        "heatmapMaterial", &Heatmap::heatmapMaterial, "A material with the pass Heat");
    return table;
}

void Heatmap::OnLateUpdate()
{
    switch (status)
    {
    case Status::None:
        return;
    case Status::Analysis:
        for (uint8_t& value : data)
            value = uint8_t(int32_t(value * 2.55));
        break;
    case Status::Handle:
        EngineTools::DataToTexture(mapResolution.x, mapResolution.y, data, origin, 1);
        break;
    case Status::Make:
        BeginPasses();
        break;
    case Status::Blur:
        BlurStage();
        break;
    case Status::Heat:
        // Follows the blur, so colours are chosen from the smoothed values.
        Pass(heatmapMaterial.Get());
        break;
    case Status::Clear:
        ClearStage();
        break;
    case Status::Result:
        ResultStage();
        break;
    case Status::Render:
        RenderStage();
        break;
    }
    status = status == Status::Render ? Status::None : Status(int(status) + 1);
}

std::vector<uint8_t> Heatmap::MockData(const Texture& texture) const
{
    SeededRandom random(randomValue);
    std::vector<uint8_t> bytes(size_t(texture.Width()) * size_t(texture.Height()));
    std::ranges::generate(bytes, [&] { return uint8_t(random.Next(0, 255)); });
    return bytes;
}

}
