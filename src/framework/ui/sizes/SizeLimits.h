#pragma once

#include "framework/ui/sizes/NodeSize.h"

#include <optional>

namespace Qel {

// Base of the size components that keep a box from growing with very wide or very tall screens.
class LimitedSize : public NodeSize
{
public:
    static const FieldTable& Fields();

protected:
    // In canvas units; none when nothing limits that side.
    std::optional<float> LimitedWidth(const ScreenShape& screen) const;
    std::optional<float> LimitedHeight(const ScreenShape& screen) const;

private:
    float maxWidthRatio = 0;
    float maxWidth = 0;
    float maxHeightRation = 0;
    float maxHeight = 0;
};

// Base of the size components that give the canvas's size, up to a limit, to a widget.
class CappedSize : public NodeSize
{
public:
    static const FieldTable& Fields();

protected:
    Vec2f SizeFor(const ScreenShape& screen) const;

private:
    float width = 0;
    float height = 0;
    float offset = 0;
};

}
