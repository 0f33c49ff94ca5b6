#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"

#include <vector>

class Rect;

namespace Qel {

class LocationExtend;

// Gives a box the size of what is in it, then the boxes round it. Widgets refresh the one they were given
// after each change.
class AdaptiveSize : public Component
{
public:
    enum class Type : int32_t
    {
        Sum = 0,
        Max = 1
    };

    static const FieldTable& Fields();

    void Refresh();
    Vec2f GetSize() const;
    Vec2f GetChildSize() const;
    void SetSize(Vec2f content);

private:
    ::Rect& Box() const;

    Ref<::Rect> Rect;
    Vec2f offset;
    Vec2f min;
    Vec2f max;
    bool vertical = true;
    bool horizontal = true;
    Type verticalType = Type::Sum;
    Type horizontalType = Type::Sum;
    std::vector<Ref<AdaptiveSize>> child;
    Ref<AdaptiveSize> parent;
    Ref<LocationExtend> location;
    bool collects = false;
    bool only = false;
    bool data = false;
};
std::span<const EnumName> NamesOf(AdaptiveSize::Type);

}
