/*
 * Places children one after another, downwards or to the right, with the same code for both
 * directions. PreferredSize adds up the lengths along the line and takes the largest width across
 * it. Arrange first shares out the length if wanted, then measures, and then walks the line from
 * the corner that Start gives.
 */
#include "engine/view/ui/layout/LineLayout.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/layout/Rect.h"

#include <algorithm>

const FieldTable& LineLayout::Fields()
{
    static const FieldTable table =
        FieldTable::Of<LineLayout>("LineLayout")
            .Base<LayoutGroup>()
            .Add("spacing", &LineLayout::spacing, "What stays free between two children")
            .Add("across", &LineLayout::across,
                 "Place across the line: 0 left or bottom, 0.5 middle, 1 right or top")
            .Add("stretch", &LineLayout::stretch, "Children take the whole room across the line")
            .Add("share", &LineLayout::share, "Children fill the line, all at the same length");
    return table;
}

const FieldTable& VerticalLayout::Fields()
{
    static const FieldTable table = FieldTable::Of<VerticalLayout>("VerticalLayout").Base<LineLayout>();
    return table;
}

const FieldTable& HorizontalLayout::Fields()
{
    static const FieldTable table = FieldTable::Of<HorizontalLayout>("HorizontalLayout").Base<LineLayout>();
    return table;
}

void LineLayout::SetSpacing(float value)
{
    spacing = value;
    Request();
}

Vec2f LineLayout::PreferredSize() const
{
    float length = 0;
    float width = 0;
    const std::vector<Rect*> children = Children();
    for (const Rect* child : children)
    {
        const Vec2f size = child->Size();
        length += axis == Axis::Down ? size.y : size.x;
        width = std::max(width, axis == Axis::Down ? size.x : size.y);
    }
    // Without children the unsigned size() - 1 would wrap round to a huge number.
    if (!children.empty())
        length += spacing * float(children.size() - 1);
    const Vec4f free = Padding();
    const Vec2f edge = {free.x + free.z, free.y + free.w};
    return edge + (axis == Axis::Down ? Vec2f{width, length} : Vec2f{length, width});
}

void LineLayout::ShareLength() const
{
    const std::vector<Rect*> children = Children();
    const Vec4f free = Padding();
    const Vec2f room = Object().Find<Rect>()->Size() - Vec2f{free.x + free.z, free.y + free.w};
    // The gaps come off before the division: 320 of room, three children and a spacing of 10 leave
    // 300, so 100 for each child.
    const float length = (axis == Axis::Down ? room.y : room.x) - spacing * float(children.size() - 1);
    for (Rect* child : children)
        if (axis == Axis::Down)
            child->SetHeight(length / float(children.size()));
        else
            child->SetWidth(length / float(children.size()));
}

void LineLayout::Arrange()
{
    // Must come before PreferredSize, which reads the lengths that are set here.
    if (share)
        ShareLength();
    const Vec4f free = Padding();
    const Vec2f needed = PreferredSize();
    const Vec2f start = Start(needed);
    const Rect* own = Object().Find<Rect>();
    // Without stretch the room across the line is that of the widest child, so narrower ones are
    // placed within it by the across value. With stretch it is the whole box less its padding, and
    // align has no effect across the line.
    const Vec2f room = (stretch ? own->Size() : needed) - Vec2f{free.x + free.z, free.y + free.w};
    const Vec2f edge = stretch ? own->Low() + Vec2f{free.x, free.y} : start;

    // Going down starts at the top edge of the children, yet corners are lower left ones, so the
    // height is taken off before placing. With start.y 0, heights 30 and 50, spacing 10 and no
    // padding, place starts at 90 and the corners are at 60 and 0.
    float place = axis == Axis::Down ? start.y + needed.y - free.y - free.w : start.x;
    for (Rect* child : Children())
    {
        if (axis == Axis::Down)
        {
            if (stretch)
                child->SetWidth(room.x);
            place -= child->Height();
            child->MoveCornerTo({edge.x + (room.x - child->Width()) * across, place});
            place -= spacing;
        }
        else
        {
            if (stretch)
                child->SetHeight(room.y);
            child->MoveCornerTo({place, edge.y + (room.y - child->Height()) * across});
            place += child->Width() + spacing;
        }
    }
}
