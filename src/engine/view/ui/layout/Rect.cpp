/*
 * Computes an object's box from its anchors, margins and size, and keeps the object's local
 * position in step with it. Size and place are worked out on demand from the parents above, while
 * the known values remember what was last applied. The setters change the fields and end in
 * Refresh, which moves the object, asks the layout groups concerned for a new arrangement and goes
 * on to the children when the box changed.
 */
#include "engine/view/ui/layout/Rect.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/layout/LayoutGroup.h"

namespace {

Vec2f Times(Vec2f a, Vec2f b)
{
    return {a.x * b.x, a.y * b.y};
}

}

const FieldTable& Rect::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Rect>("Rect")
            .Add("anchorMin", &Rect::anchorMin, "Lower left anchor, as a part of the parent's box")
            .Add("anchorMax", &Rect::anchorMax, "Upper right anchor; apart from the other, the box stretches")
            .Add("pivot", &Rect::pivot, "The point of the box that is placed, turned and scaled about")
            .Add("position", &Rect::position, "Moves the pivot away from its place between the anchors")
            .Add("size", &Rect::size, "Width and height; when stretched, what is added to them")
            .Add("margins", &Rect::margins, "Left, bottom, right, top: what stays free inside the anchors");
    return table;
}

Rect* Rect::Parent() const
{
    SceneObject* above = Object().Parent();
    return above ? above->Find<Rect>() : nullptr;
}

Vec2f Rect::Size() const
{
    const Vec2f own = size - Vec2f{margins.x + margins.z, margins.y + margins.w};
    const Rect* above = Identical(anchorMin, anchorMax) ? nullptr : Parent();
    // With anchors 0 and 1 in a parent 400 wide, margins of 10 on both sides and a size of 0, the
    // width is 380.
    return above ? own + Times(anchorMax - anchorMin, above->Size()) : own;
}

void Rect::SetSize(Vec2f value)
{
    // Adds the difference, because size is only a part of the result when the box stretches. To
    // get from 380 to 300, it goes from 0 to -80.
    size += value - Size();
    Refresh();
}

Vec2f Rect::Position() const
{
    const Vec3f local = Object().LocalPosition();
    // Whatever the object moved since placed was written counts as a change of position: with
    // position 5, placed 105 and the object now at 110, the answer is 10.
    return position + Vec2f{local.x, local.y} - placed;
}

void Rect::SetPosition(Vec2f value)
{
    // A move of the object that nobody took over yet is overwritten.
    const Vec3f local = Object().LocalPosition();
    placed = {local.x, local.y};
    position = value;
    Refresh();
}

// The place of the pivot in the parent's own space when the position is 0.
Vec2f Rect::Anchored() const
{
    const Rect* above = Parent();
    const Vec2f room = above ? above->Size() : Vec2f();
    const Vec2f low = Times(anchorMin, room) + Vec2f{margins.x, margins.y};
    const Vec2f high = Times(anchorMax, room) - Vec2f{margins.z, margins.w};
    // The parent's own space starts at its pivot, not at its corner, hence the shift by its Low.
    return low + Times(high - low, pivot) + (above ? above->Low() : Vec2f());
}

Vec4f Rect::Insets() const
{
    const Rect* above = Parent();
    const Vec2f room = above ? above->Size() : Vec2f();
    const Vec2f start = above ? above->Low() : Vec2f();
    const Vec2f corner = Anchored() + Position() + Low();
    const Vec2f low = corner - start - Times(anchorMin, room);
    const Vec2f high = start + Times(anchorMax, room) - corner - Size();
    return {low.x, low.y, high.x, high.y};
}

void Rect::SetInsets(Vec4f value)
{
    margins = value;
    // With size and position at 0 the margins alone decide the box, and Insets gives the same
    // values back.
    size = {};
    SetPosition({});
}

void Rect::SetAnchors(Vec2f low, Vec2f high)
{
    const Vec2f keptSize = Size();
    const Vec2f keptPosition = Position();
    anchorMin = low;
    anchorMax = high;
    // Size() already uses the new anchors here. A box 100 wide that gets anchors 0 and 1 in a
    // parent of 400 would grow to 500, so size drops by 400.
    size += keptSize - Size();
    SetPosition(keptPosition);
}

void Rect::SetPivot(Vec2f value)
{
    pivot = value;
    Refresh();
}

Vec2f Rect::Low() const
{
    return -Times(Size(), pivot);
}

void Rect::MoveCornerTo(Vec2f place)
{
    // The corner lies at Anchored() + position + Low(), solved here for the position.
    SetPosition(place - Low() - Anchored());
}

Vec2f Rect::ToPixels(Vec2f own) const
{
    const Vec3f point = TransformPoint(Object().LocalToWorld(), {own.x, own.y, 0});
    return {point.x, point.y};
}

Vec2f Rect::FromPixels(Vec2f pixel) const
{
    // Only the flat part of the matrix: elements lie in the plane of the screen.
    const float* m = Object().LocalToWorld().m;
    // The determinant of the flat part; it is 0 when the box is scaled to nothing, and then there
    // is no inverse to divide by.
    const float area = m[0] * m[5] - m[4] * m[1];
    if (area == 0)
        return {};
    const Vec2f d = {pixel.x - m[12], pixel.y - m[13]};
    return {(d.x * m[5] - d.y * m[4]) / area, (d.y * m[0] - d.x * m[1]) / area};
}

Extent Rect::FromPixels(RectI pixels) const
{
    const Vec2f low = {float(pixels.MinX() - 1), float(pixels.MinY() - 1)};
    const Vec2f high = {float(pixels.MaxX() + 1), float(pixels.MaxY() + 1)};
    Extent own;
    // In a turned box any of the four corners can be the outermost, so two would not do.
    for (const Vec2f corner : {low, Vec2f{high.x, low.y}, high, Vec2f{low.x, high.y}})
        own.Include(FromPixels(corner));
    return own;
}

bool Rect::Contains(Vec2f pixel) const
{
    const Vec2f own = FromPixels(pixel);
    const Vec2f low = Low();
    const Vec2f high = High();
    // The low edges belong to the box and the high ones don't, so boxes side by side don't both
    // claim the edge between them.
    return own.x >= low.x && own.y >= low.y && own.x < high.x && own.y < high.y;
}

void Rect::Refresh()
{
    const Vec3f local = Object().LocalPosition();
    // Takes over a move of the object, and must do so before placed is overwritten, which
    // Position() compares with.
    position = Position();
    placed = Anchored() + position;
    if (placed.x != local.x || placed.y != local.y)
        Object().SetLocalPosition({placed.x, placed.y, local.z});

    const Vec2f newSize = Size();
    const Vec2f newLow = Low();
    // Children depend on the size and the low corner of this box, not on its place, so a mere move
    // ends here.
    if (Identical(newSize, knownSize) && Identical(newLow, knownLow))
        return;
    knownSize = newSize;
    knownLow = newLow;
    Object().Unsettle();
    if (group)
        group->Request();
    RequestLayout();
    for (size_t i = 0; i < Object().ChildCount(); i++)
        if (Rect* child = Object().Child(i)->Find<Rect>())
            child->Refresh();
}

// The arrangement of the parent changes, and that of the former one.
void Rect::RequestLayout()
{
    Rect* above = Parent();
    if (Rect* former = knownParent.Get(); former && former != above && former->group)
        former->group->Request();
    knownParent = above;
    if (above && above->group)
        above->group->Request();
}

void Rect::OnEnable()
{
    Refresh();
    // Refresh asks for this only when the box changed, but a child that appears needs a place even
    // at its old size.
    RequestLayout();
}

void Rect::OnFieldsSet()
{
    // The position just set counts as it is; a difference between the object and placed must not
    // be added to it.
    SetPosition(position);
}

void Rect::OnDisable()
{
    RequestLayout();
}

void Rect::OnParentChange(bool stayedInWorld)
{
    if (stayedInWorld)
    {
        // Place and size stay, though the anchors are others now.
        const Vec3f local = Object().LocalPosition();
        // knownSize is still the size under the former parent. Position is derived from the new
        // anchors in the same way, so Refresh finds the object already in place.
        size += knownSize - Size();
        placed = {local.x, local.y};
        position = placed - Anchored();
    }
    Refresh();
    RequestLayout();
}
