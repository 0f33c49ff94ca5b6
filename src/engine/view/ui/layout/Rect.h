#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/tree/Component.h"

class CanvasGroup;
class FieldTable;
class Graphic;
class LayoutGroup;
class Mask;

// The box of an interface object, hung up in the box of its parent by two anchors. It keeps the object's
// local position up to date; moving the object itself moves the box along. All sizes are canvas units and are
// answered at once, on inactive objects too.
class Rect final : public Component
{
public:
    static const FieldTable& Fields();

    Vec2f Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    // The anchors stay.
    void SetSize(Vec2f value);
    void SetWidth(float value) { SetSize({value, Height()}); }
    void SetHeight(float value) { SetSize({Width(), value}); }

    // Where the pivot is, seen from its own place between the anchors.
    Vec2f Position() const;
    void SetPosition(Vec2f value);

    // Left, bottom, right and top distance from the anchors to the edges of the box.
    Vec4f Insets() const;
    void SetInsets(Vec4f value);

    Vec2f AnchorMin() const { return anchorMin; }
    Vec2f AnchorMax() const { return anchorMax; }
    void SetAnchors(Vec2f low, Vec2f high);
    Vec2f Pivot() const { return pivot; }
    void SetPivot(Vec2f value);

    // The corners in the object's own space, whose origin is the pivot.
    Vec2f Low() const;
    Vec2f High() const { return Low() + Size(); }
    // Puts the lower left corner somewhere in the parent's own space.
    void MoveCornerTo(Vec2f place);

    // Pixels of the screen and the object's own space, turned and scaled boxes included.
    Vec2f ToPixels(Vec2f own) const;
    Vec2f FromPixels(Vec2f pixel) const;
    bool Contains(Vec2f pixel) const;

    Rect* Parent() const;

    void OnCreate() override { Refresh(); }
    void OnEnable() override;
    void OnDisable() override;
    void OnParentChange(bool stayedInWorld) override;
    void OnFieldsSet() override;

    // Takes over a move of the object, else puts it where the box belongs; then the children, if they care.
    void Refresh();

    // What else is at work on this object; each enters itself while it is enabled.
    Graphic* graphic = nullptr;
    LayoutGroup* group = nullptr;
    Mask* mask = nullptr;
    CanvasGroup* fade = nullptr;

private:
    Vec2f Anchored() const;
    void RequestLayout();

    Vec2f anchorMin = {0.5f, 0.5f};
    Vec2f anchorMax = {0.5f, 0.5f};
    Vec2f pivot = {0.5f, 0.5f};
    Vec2f position;
    Vec2f size;
    Vec4f margins;

    // What the object and the children were last told.
    Ref<Rect> knownParent;
    Vec2f placed;
    Vec2f knownLow;
    Vec2f knownSize;
};
