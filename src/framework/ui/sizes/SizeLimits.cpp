#include "framework/ui/sizes/SizeLimits.h"

namespace Qel {

const FieldTable& LimitedSize::Fields()
{
    static const FieldTable table =
        FieldTable::Of<LimitedSize>("LimitedSize")
            .Base<NodeSize>()
            .Add("maxWidthRatio", &LimitedSize::maxWidthRatio,
                 "The width is limited on screens wider than this, in widths to a height")
            .Add("maxWidth", &LimitedSize::maxWidth, "The limit of the width; 0 for the width at that ratio")
            .Add("maxHeightRation", &LimitedSize::maxHeightRation,
                 "The height is limited on screens that are not wider than this")
            .Add("maxHeight", &LimitedSize::maxHeight,
                 "The limit of the height; 0 to scale the screen's by that ratio");
    return table;
}

std::optional<float> LimitedSize::LimitedWidth(const ScreenShape& screen) const
{
    const float whole = screen.pixels.x / screen.scale;
    if (maxWidthRatio <= 0)
        return maxWidth > 0 ? std::optional(std::min(whole, maxWidth)) : std::nullopt;
    if (screen.Aspect() <= maxWidthRatio)
        return whole;
    return maxWidth > 0 ? maxWidth : whole / screen.Aspect() * maxWidthRatio;
}

std::optional<float> LimitedSize::LimitedHeight(const ScreenShape& screen) const
{
    const float whole = screen.pixels.y / screen.scale;
    if (maxHeightRation <= 0)
        return maxHeight > 0 ? std::optional(std::min(whole, maxHeight)) : std::nullopt;
    if (screen.Aspect() > maxHeightRation)
        return whole;
    return maxHeight > 0 ? maxHeight : whole / screen.Aspect() * maxHeightRation;
}

const FieldTable& CappedSize::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CappedSize>("CappedSize")
            .Base<NodeSize>()
            .Add("width", &CappedSize::width, "The greatest width; 0 for no limit")
            .Add("height", &CappedSize::height, "The greatest height; 0 for no limit")
            .Add("offset", &CappedSize::offset, "Taken off both");
    return table;
}

Vec2f CappedSize::SizeFor(const ScreenShape& screen) const
{
    const auto cap = [this](float size, float limit) {
        return (limit > 0 ? std::min(size, limit) : size) - offset;
    };
    return {cap(screen.pixels.x / screen.scale, width), cap(screen.pixels.y / screen.scale, height)};
}

}
