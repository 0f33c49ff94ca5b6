#pragma once

#include "engine/base/maths/Vectors.h"
#include "framework/ui/conditions/CompareHelper.h"

class GridLayout;
class Rect;

namespace Qel {

// Gives a box, or the cells of a grid, one size while its condition holds and another while it does not.
class RectHelper : public CompareHelper
{
public:
    static const FieldTable& Fields();

    void Show() override { Apply("Show", showRect, showFullRect); }
    void Hide() override { Apply("Hide", hideRect, hideFullRect); }

private:
    void Apply(std::string_view step, Vec2f size, Vec4f insets);

    Vec2f showRect;
    Vec2f hideRect;
    Vec4f showFullRect;
    Vec4f hideFullRect;
    bool full = false;
    Ref<Rect> rect;
    Ref<GridLayout> grid;
};

}
