#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"

#include <vector>

namespace Qel {

// The screen as size components see it: the canvas's resolution, the screen in pixels, and pixels per unit.
struct ScreenShape
{
    Vec2f reference;
    Vec2f pixels;
    float scale = 1;

    // How far the screen's shape is on the way from the reference's to that shape upright, 0 to 1.
    float GetRatio() const;
    // Widths to a height.
    float Aspect() const { return pixels.x / pixels.y; }
};

// Fits something to the shape of the screen, then others after it.
class NodeSize : public Component
{
public:
    static const FieldTable& Fields();

    void Refresh(const ScreenShape& screen);

protected:
    virtual void OnRefresh(const ScreenShape&) {}

private:
    std::vector<Ref<NodeSize>> sizeList;
};

}
