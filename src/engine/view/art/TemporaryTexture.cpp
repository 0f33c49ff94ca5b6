#include "engine/view/art/TemporaryTexture.h"

#include <algorithm>

namespace {

// The oldest go first, so sizes that nobody asks for any more don't pile up.
constexpr size_t mostSpareTextures = 6;

std::vector<std::unique_ptr<RenderTexture>>& SpareTextures()
{
    // Never destroyed, like the packaged assets.
    static auto& spare = *new std::vector<std::unique_ptr<RenderTexture>>;
    return spare;
}

}

TemporaryTexture::TemporaryTexture(int width, int height, int depthBits)
{
    auto& spare = SpareTextures();
    const auto found = std::ranges::find_if(spare, [&](const auto& one) {
        return one->Width() == std::max(width, 1) && one->Height() == std::max(height, 1) &&
               one->DepthBits() == depthBits;
    });
    if (found == spare.end())
    {
        texture = std::make_unique<RenderTexture>(width, height, depthBits);
        return;
    }
    texture = std::move(*found);
    spare.erase(found);
}

TemporaryTexture::~TemporaryTexture()
{
    if (!texture)
        return;
    auto& spare = SpareTextures();
    if (spare.size() == mostSpareTextures)
        spare.erase(spare.begin());
    spare.push_back(std::move(texture));
}
