/*
 * Turns a grid of holder values into one coloured and blurred picture, spread over several late
 * updates. Restart sets the status to Analysis, and from there each OnLateUpdate runs one stage
 * and moves on. Every side goes from mask to picture to coloured copy, and the Merge pass then
 * joins the three. The passes and the closing stages are shared through InfluenceMap.
 */
#include "game/terrain/areas/Forcemap.h"

#include "engine/base/maths/Random.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/Painter.h"
#include "engine/view/art/TemporaryTexture.h"
#include "framework/core/geometry/EngineTools.h"

#include <algorithm>

namespace Qel {

const FieldTable& Forcemap::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Forcemap>("Forcemap")
            .Base<InfluenceMap>()
            .Add("times", &Forcemap::times, "Pixels along the edge of a cell")
            .Add("fource1", &Forcemap::fource1, "Colours the cells of side 1")
            .Add("fource2", &Forcemap::fource2, "Colours the cells of side 2")
            .Add("fource3", &Forcemap::fource3, "Colours the cells of side 3")
            .Add("mergeMaterial", &Forcemap::mergeMaterial, "A material with the pass Merge")
            .Add("spriteRenderer", &Forcemap::spriteRenderer, "Is scaled to the map by Mock");
    return table;
}

void Forcemap::OnLateUpdate()
{
    const int32_t cell = std::max(times, 1);
    switch (status)
    {
    case Status::None:
        return;
    case Status::Analysis:
        Analysis();
        break;
    case Status::Make:
        EngineTools::DataToTexture(mapResolution.x, mapResolution.y, sides[nextSide].mask,
                                   sides[nextSide].source, cell);
        break;
    case Status::Handle:
        Colour(nextSide);
        break;
    case Status::MakeOther:
        // Has the size of the sides' pictures: a grid of 20 by 10 with `times` 4 gives 80 by 40
        // pixels.
        EngineTools::SetupTexture2D(mapResolution.x * cell, mapResolution.y * cell, origin,
                                    TextureFormat::Rgba32);
        BeginPasses();
        break;
    case Status::Merge:
        Pass(MergeMaterial());
        break;
    case Status::Blur:
        BlurStage();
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
    // These two take a frame for each side.
    if ((status == Status::Make || status == Status::Handle) && ++nextSide < sides.size())
        return;
    nextSide = 0;
    // Steps through the enumerators in their order, so a new stage must stand in Status at the
    // place where it has to run.
    status = status == Status::Render ? Status::None : Status(int(status) + 1);
}

void Forcemap::Analysis()
{
    for (size_t side = 0; side < sides.size(); side++)
    {
        sides[side].mask.resize(data.size());
        // Holder 1 belongs to sides[0]. Data of {0, 1, 2} gives the masks {0, 255, 0}, {0, 0, 255}
        // and {0, 0, 0}; a cell with holder 0 is in none of them.
        std::ranges::transform(data, sides[side].mask.begin(),
                               [side](uint8_t holder) { return uint8_t(holder == side + 1 ? 255 : 0); });
    }
}

void Forcemap::Colour(size_t side)
{
    auto& [mask, picture, coloured] = sides[side];
    EngineTools::SetupRenderTexture(picture->Width(), picture->Height(), coloured);
    Painter::Current().Copy(*picture, *coloured, std::array{fource1, fource2, fource3}[side].Get());
}

const Material* Forcemap::MergeMaterial()
{
    // The shader properties are _Tex1 to _Tex3. They are set again on each call, so the material
    // gets the textures that the sides hold now. With no material nothing is set and the result is
    // null.
    for (size_t side = 0; mergeMaterial && side < sides.size(); side++)
        mergeMaterial->SetTexture("_Tex" + std::to_string(side + 1), sides[side].coloured.get());
    return mergeMaterial.Get();
}

std::unique_ptr<Texture> Forcemap::Merge(std::span<const Texture* const> textures) const
{
    auto merged = std::make_unique<Texture>(mapResolution.x, mapResolution.y, TextureFormat::Rgba32);
    std::vector<uint8_t>& to = merged->Pixels();
    for (size_t layer = 0; layer < textures.size(); layer++)
    {
        const std::vector<uint8_t>& from = textures[layer]->Pixels();
        // Compares bytes, so a picture with another number of bytes per pixel is refused too.
        if (from.size() != to.size())
            throw std::logic_error("Only pictures of the grid's size can be merged");
        for (size_t at = 0; at < to.size(); at += 4)
            if (layer == 0 || from[at + 3] > 0)
                std::copy_n(&from[at], 4, &to[at]);
    }
    merged->Apply();
    return merged;
}

std::vector<uint8_t> Forcemap::MockData(const Texture& texture, int32_t value) const
{
    // Starts from the same seed on every call. As long as randomValue stays the same, masks made
    // for different values therefore never overlap on textures of one size.
    SeededRandom random(randomValue);
    std::vector<uint8_t> bytes(size_t(texture.Width()) * size_t(texture.Height()));
    std::ranges::generate(bytes, [&] { return uint8_t(random.Next(0, 8) == value ? 255 : 0); });
    return bytes;
}

void Forcemap::Mock()
{
    if (!source || !target)
        return;
    // Lives only until the end of this call; what is to last goes into `target`.
    const TemporaryTexture merged(target->Width(), target->Height());
    Painter::Current().Copy(*source, *merged, MergeMaterial());
    OnClearImage(*merged, *target);
    if (spriteRenderer)
        spriteRenderer->Object().SetLocalScale({0.1f * size.x * size.x / float(target->Width()),
                                                0.1f * size.y * size.y / float(target->Height()), 1});
}

}
