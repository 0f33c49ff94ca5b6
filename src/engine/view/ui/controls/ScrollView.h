#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/tree/Component.h"
#include "engine/view/ui/PointerHandler.h"

class FieldTable;
class Rect;

// Moves a larger content behind its box by dragging or with the wheel. It gives way beyond the ends and comes
// back when it is let go.
class ScrollView final : public Component, public PointerHandler
{
public:
    static const FieldTable& Fields();

    bool IsHorizontal() const { return horizontal; }
    bool IsVertical() const { return vertical; }
    void SetAxes(bool isHorizontal, bool isVertical);

    // x: 0 left, 1 right; y: 0 bottom, 1 top. Outside while it is dragged beyond an end.
    Vec2f NormalisedPosition() const;
    void SetNormalisedPosition(Vec2f value);

    Signal<> dragBegan;
    Signal<> dragEnded; // also after a turn of the wheel beyond an end

    void OnEnable() override;
    int Takes() const override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override;
    void OnWheel(const PointerEvent&, Vec2f turned) override;
    void OnLateUpdate() override;

private:
    // How far the content's lower left corner may be from that of the box, and where it is.
    struct Range
    {
        Vec2f from;
        Vec2f to;
        Vec2f now;
    };
    Range Measure() const;
    void MoveTo(Vec2f corner);

    Ref<Rect> content;
    bool horizontal = false;
    bool vertical = true;
    bool keepsPlace = false;

    bool isHeld = false;
    bool isDragging = false;
    Vec2f pressedAt;
    Vec2f speed;
};
