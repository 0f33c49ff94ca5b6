/*
 * Checks and flattens the grid of values, and supplies the drawing stages that turn origin into
 * the picture on the mesh. SetData stores the values and calls Restart; subclasses decide which
 * stages run and when. BeginPasses must come first and needs origin. After it, target holds the
 * latest picture, and a pass swaps it into source before drawing the next. ResultStage then trades
 * target for result, and RenderStage puts that on the mesh.
 */
#include "game/terrain/areas/InfluenceMap.h"

#include "engine/base/Clock.h"
#include "engine/view/Painter.h"
#include "engine/view/art/TemporaryTexture.h"
#include "framework/core/geometry/EngineTools.h"

#include <algorithm>

namespace Qel {

namespace {

// Draws through the material once while scaling down and extraPasses times more at that size, then
// scales to the size of the destination. A picture 256 wide with a divisor of 4 and 3 extra passes
// is drawn four times at a width of 64. The divisor must not be 0.
void RepeatPass(const Texture& from, RenderTexture& to, const Material& material, int32_t extraPasses,
                int32_t divisor)
{
    Painter& painter = Painter::Current();
    // A picture smaller than the divisor would otherwise get a size of 0.
    const int width = std::max(1, from.Width() / divisor);
    const int height = std::max(1, from.Height() / divisor);
    TemporaryTexture latest(width, height);
    TemporaryTexture spare(width, height);
    painter.Copy(from, *latest, &material);
    for (int32_t i = 0; i < extraPasses; i++)
    {
        // The two textures change places so that a pass never reads the one it draws into.
        std::swap(latest, spare);
        painter.Copy(*spare, *latest, &material);
    }
    painter.Copy(*latest, to);
}

}

const FieldTable& InfluenceMap::Fields()
{
    static const FieldTable table =
        FieldTable::Of<InfluenceMap>("InfluenceMap")
            .Add("randomValue", &InfluenceMap::randomValue, "The seed of made-up data")
            .Add("lowPixel", &InfluenceMap::lowPixel, "The blur works on a picture so many times smaller")
            .Add("blurTimes", &InfluenceMap::blurTimes, "Passes of the blur after the first")
            .Add("blurRadius", &InfluenceMap::blurRadius, "Pixels; 0 for no blur")
            .Add("clearSize", &InfluenceMap::clearSize, "Smaller specks are removed; 0 for no clean-up")
            .Add("clearTimes", &InfluenceMap::clearTimes, "Passes of the clean-up after the first")
            .Add("blurMaterial", &InfluenceMap::blurMaterial, "A material with the pass Blur")
            .Add("clearMaterial", &InfluenceMap::clearMaterial, "A material with the pass CleanUp")
            .Add("meshRenderer", &InfluenceMap::meshRenderer, "Shows the picture")
            .Add("refreshTime", &InfluenceMap::refreshTime, "Seconds after which it wants new data");
    return table;
}

void InfluenceMap::SetData(const Grid& grid)
{
    const size_t rows = grid.empty() ? 0 : grid[0].size();
    // Checked before anything is changed, so a refused grid leaves the former data and time in
    // place.
    if (rows == 0 || std::ranges::any_of(grid, [rows](const auto& column) { return column.size() != rows; }))
        throw std::logic_error("An influence map needs columns of equal length");
    // Three columns of two cells give (3, 2), and cell (x, y) lands at data[x * 2 + y].
    mapResolution = {int32_t(grid.size()), int32_t(rows)};
    data.clear();
    for (const auto& column : grid)
        data.insert(data.end(), column.begin(), column.end());
    // The wait for new data counts from here, not from the moment the picture is finished. Restart
    // comes last so that it finds the new values.
    time = Clock::GameTime();
    Restart();
}

bool InfluenceMap::NeedRefresh() const
{
    return !time || Clock::GameTime() - *time > refreshTime;
}

void InfluenceMap::OnBlurImage(const Texture& texture, RenderTexture& renderTexture)
{
    // Without a blur the picture must still be copied, as the next stage reads renderTexture.
    if (blurRadius <= 0 || !blurMaterial)
        return Painter::Current().Copy(texture, renderTexture);
    blurMaterial->SetFloat("_Radius", blurRadius);
    RepeatPass(texture, renderTexture, *blurMaterial, blurTimes, std::max(lowPixel, 1));
}

void InfluenceMap::OnClearImage(const Texture& texture, RenderTexture& renderTexture)
{
    if (clearSize <= 0 || !clearMaterial)
        return Painter::Current().Copy(texture, renderTexture);
    clearMaterial->SetFloat("_Size", clearSize);
    RepeatPass(texture, renderTexture, *clearMaterial, clearTimes, 1);
}

void InfluenceMap::BeginPasses()
{
    // Both textures get the picture, so the first swap leaves it in source.
    EngineTools::ToRenderTexture(Painter::Current(), *origin, source);
    EngineTools::ToRenderTexture(Painter::Current(), *origin, target);
}

void InfluenceMap::Pass(const Material* material)
{
    source.swap(target);
    Painter::Current().Copy(*source, *target, material);
}

void InfluenceMap::BlurStage()
{
    source.swap(target);
    OnBlurImage(*source, *target);
}

void InfluenceMap::ClearStage()
{
    source.swap(target);
    OnClearImage(*source, *target);
}

void InfluenceMap::ResultStage()
{
    // The picture that is on show stays as it is until the next stage replaces it.
    if (!result)
        EngineTools::SetupRenderTexture(origin->Width(), origin->Height(), result);
    // The swap needs a result, hence the set-up above on the first run. Afterwards target holds
    // the former picture, so new passes must start with BeginPasses.
    target.swap(result);
}

void InfluenceMap::RenderStage()
{
    // The swap put another texture into result, so the material has to be given it after each
    // ResultStage.
    if (meshRenderer)
        meshRenderer->OwnMaterial()->SetTexture("_MainTex", result.get());
}

}
