#pragma once

#include "engine/base/maths/Color.h"
#include "engine/tree/Component.h"

class FieldTable;
struct Shape;

// A line round the text or picture of the same object, with a hard shadow below it when wanted.
class Outline final : public Component
{
public:
    static const FieldTable& Fields();

    bool IsOn() const { return on; }
    void SetOn(bool value);
    Color GetColor() const { return color; }
    float Width() const { return width; }
    float Shadow() const { return shadow; }

    // Pictures are surrounded by copies of themselves; texts draw their outline from the font.
    void Surround(Shape& shape) const;

private:
    bool on = true;
    Color color = FromHex(0x1D1235);
    float width = 2.5f;
    float shadow = 0;
};
