#pragma once

#include "engine/tree/Component.h"
#include "engine/view/art/Material.h"
#include "engine/view/art/RenderTexture.h"
#include "engine/view/renderers/MeshRenderer.h"

#include <optional>

namespace Qel {

// Turns a grid of cell values into a smooth picture on a mesh. The work is spread over the late updates, one
// stage in each.
class InfluenceMap : public Component
{
public:
    // By column, then row.
    using Grid = std::vector<std::vector<uint8_t>>;

    static const FieldTable& Fields();

    void SetSize(float x, float y) { size = {x, y}; }
    // Starts the stages anew. Throws std::logic_error for a grid that is empty or not a rectangle.
    void SetData(const Grid& grid);
    bool NeedRefresh() const;
    // None before the first refresh is through.
    RenderTexture* Result() const { return result.get(); }

    void OnBlurImage(const Texture& texture, RenderTexture& renderTexture);
    void OnClearImage(const Texture& texture, RenderTexture& renderTexture);

    int32_t randomValue = 0;
    int32_t lowPixel = 1;
    int32_t blurTimes = 0;
    float blurRadius = 0;
    float clearSize = 0;
    int32_t clearTimes = 0;
    Ref<Material> blurMaterial;
    Ref<Material> clearMaterial;
    Ref<MeshRenderer> meshRenderer;
    int32_t refreshTime = 0;

protected:
    virtual void Restart() = 0;

    // The stages that both kinds have. Each pass reads what the one before it drew.
    void BeginPasses();
    void Pass(const Material* material);
    void BlurStage();
    void ClearStage();
    void ResultStage();
    void RenderStage();

    Vec2f size;
    Vec2i mapResolution;
    std::vector<uint8_t> data; // column after column
    std::unique_ptr<Texture> origin;
    std::unique_ptr<RenderTexture> source;
    std::unique_ptr<RenderTexture> target;

private:
    std::unique_ptr<RenderTexture> result;
    std::optional<double> time;
};

}
