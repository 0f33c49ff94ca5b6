#pragma once

#include "engine/base/maths/Extent.h"
#include "engine/base/maths/Vectors.h"
#include "engine/tree/Component.h"

class CanvasGroup;
class FieldTable;
class Graphic;
class LayoutGroup;
class Mask;

// The box of an interface object, placed in the box of its parent by two anchors. It keeps the object's
// local position up to date; moving the object itself moves the box along. All sizes are canvas units and are
// up to date at once, on inactive objects too.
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
    // Holds the pixels, and one more on each side, since sharp texts are moved to whole ones.
    Extent FromPixels(RectI pixels) const;
    bool Contains(Vec2f pixel) const;

    Rect* Parent() const;

    void OnCreate() override { Refresh(); }
    void OnEnable() override;
    void OnDisable() override;
    void OnParentChange(bool stayedInWorld) override;
    void OnFieldsSet() override;

    // Follows a move of the object, or else moves the object to the box; then updates the children it
    // affects.
    void Refresh();

    // The other interface components of this object; each registers itself while it is enabled.
    Graphic* graphic = nullptr;
    LayoutGroup* group = nullptr;
    Mask* mask = nullptr;
    CanvasGroup* fade = nullptr;
    // What is drawn or touched at and below the object, in the space of its parent. The drawing finds it out;
    // it holds while the object is settled.
    Extent reach;

private:
    Vec2f Anchored() const;
    void RequestLayout();

    Vec2f anchorMin = {0.5f, 0.5f};
    Vec2f anchorMax = {0.5f, 0.5f};
    Vec2f pivot = {0.5f, 0.5f};
    Vec2f position;
    Vec2f size;
    Vec4f margins;

    // The values last applied to the object and its children.
    Ref<Rect> knownParent;
    Vec2f placed;
    Vec2f knownLow;
    Vec2f knownSize;
};
