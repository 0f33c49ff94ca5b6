#pragma once

#include "engine/base/maths/Color.h"
#include "engine/view/DrawList.h"

#include <vector>

class Label;

namespace Qel {

// A line in the mesh of a label, drawn with the ink of its own font.
class Underline
{
public:
    Underline(const ::Label& label, Color color);

    // Between two corners, upper left and lower right.
    void Add(std::vector<FlatVertex>& corners, Vec2f from, Vec2f to) const;

private:
    Vec2f ink;
    uint32_t color;
};

}
