#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"

#include <vector>

class Rect;

namespace Qel {

// The size of a list item whose parts differ: that of the largest.
class RectExtend : public Component
{
public:
    static const FieldTable& Fields();

    float GetWidth() const;
    float GetHeight() const;

private:
    std::vector<Ref<::Rect>> list;
};

}
