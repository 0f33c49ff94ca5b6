#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/view/ui/controls/UiControl.h"

class Image;
class Rect;

// A value between two ends, dragged along the box. Also a plain progress bar when it is not interactable.
class Slider final : public UiControl
{
public:
    static const FieldTable& Fields();

    float Value() const { return value; }
    float Min() const { return min; }
    float Max() const { return max; }
    // All silent: only the player's changes are told. The value stays between the ends.
    void SetValue(float wanted);
    void SetRange(float low, float high);
    Signal<float> changed;
    Signal<> released; // at the end of a drag

    // One that only shows a value leaves the pointer to what it lies on.
    int Takes() const override { return IsInteractable() ? UiControl::Takes() | Drag : 0; }
    void OnDragBegin(const PointerEvent& event) override { FollowPointer(event); }
    void OnDrag(const PointerEvent& event) override { FollowPointer(event); }
    void OnDragEnd(const PointerEvent&) override { released.Raise(); }
    void OnEnable() override;
    void OnFieldsSet() override { SetValue(value); }
    void OnUpdate() override;

private:
    void FollowPointer(const PointerEvent& event);
    void ShowValue();
    void ShowPart(float part);

    float value = 0;
    float min = 0;
    float max = 1;
    bool whole = false;
    Ref<Image> bar;
    Ref<Rect> knob;
    Ref<Rect> growing;
    float follow = 0;

    float shown = 0; // the part of the way from min to max
    float before = 0;
    float elapsed = 0;
};
