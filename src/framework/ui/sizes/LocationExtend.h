#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"

class Rect;

namespace Qel {

// Keeps an object at one edge of a box.
class LocationExtend : public Component
{
public:
    static const FieldTable& Fields();

    void Magnet();

private:
    Ref<::Rect> Rect;
    bool left = false;
    bool top = false;
    bool right = false;
    bool bottom = false;
    Vec3f offset;
};

}
