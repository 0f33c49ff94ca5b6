#pragma once

#include "engine/base/maths/Vectors.h"

struct PointerEvent
{
    int id = 0; // of the finger; the mouse is 0
    Vec2f position;
    Vec2f delta; // since the last frame
};

// Implemented by components that the pointer can do something with. What one does not take goes to the next
// one upwards in the hierarchy.
class PointerHandler
{
public:
    virtual ~PointerHandler() = default;

    enum Gesture
    {
        Press = 1,
        Click = 2,
        Drag = 4,
        Hover = 8,
        Wheel = 16
    };
    virtual int Takes() const = 0;

    // All of a press goes to where it began, also when the finger leaves it, and ends with one release: at
    // the latest when the component is switched off.
    virtual void OnPress(const PointerEvent&) {}
    virtual void OnRelease(const PointerEvent&) {}
    // Released where it was pressed.
    virtual void OnClick(const PointerEvent&) {}
    // From the press on; OnDrag comes every frame, moved or not.
    virtual void OnDragBegin(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnDragEnd(const PointerEvent&) {}
    // The mouse came or went; fingers do not hover.
    virtual void OnHover(bool /*isOver*/) {}
    virtual void OnWheel(const PointerEvent&, Vec2f /*turned*/) {}
};
