/*
 * Sizes a box by the boxes inside it and carries the change upwards. Refresh measures the
 * children, sets its own size, then refreshes the parent or gives it this size directly, and at
 * last moves what sticks to the box. GetChildSize takes the children's sizes as they are and
 * refreshes none of them, so a change has to start at the innermost box.
 */
#include "framework/ui/sizes/AdaptiveSize.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/ui/sizes/LocationExtend.h"

#include <algorithm>

namespace Qel {

std::span<const EnumName> NamesOf(AdaptiveSize::Type)
{
    static constexpr EnumName names[] = {{0, "Sum"}, {1, "Max"}};
    return names;
}

const FieldTable& AdaptiveSize::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AdaptiveSize>("AdaptiveSize")
            .Add("Rect", &AdaptiveSize::Rect, "The box that is sized and measured; else the own one")
            .Add("offset", &AdaptiveSize::offset, "Added to the size of the content")
            .Add("min", &AdaptiveSize::min, "The least size")
            .Add("max", &AdaptiveSize::max, "The greatest size; 0 for no limit")
            .Add("vertical", &AdaptiveSize::vertical, "Whether the height is set")
            .Add("horizontal", &AdaptiveSize::horizontal, "Whether the width is set")
            .Add("verticalType", &AdaptiveSize::verticalType, "Sum of the children's heights, or the Max")
            .Add("horizontalType", &AdaptiveSize::horizontalType, "Sum of the children's widths, or the Max")
            .Add("child", &AdaptiveSize::child, "What is measured")
            .Add("parent", &AdaptiveSize::parent, "Sized after this one")
            .Add("location", &AdaptiveSize::location, "Moved after this one was sized")
            .Add("auto", &AdaptiveSize::collects, "Measure the active children, whatever they are then")
            .Add("only", &AdaptiveSize::only, "The parent takes the size of this one alone")
            .Add("data", &AdaptiveSize::data, "Has no size of its own: it only adds up its children");
    return table;
}

::Rect& AdaptiveSize::Box() const
{
    return Rect ? *Rect : *Object().FindOrAdd<::Rect>();
}

void AdaptiveSize::Refresh()
{
    if (collects)
    {
        // The list is built afresh each time, so children that were added or hidden since are
        // taken into account, and what the field held is lost. Children without an AdaptiveSize
        // are not measured.
        child.clear();
        for (size_t i = 0; i < Object().ChildCount(); i++)
            if (AdaptiveSize* below = Object().Child(i)->Find<AdaptiveSize>();
                below && Object().Child(i)->IsActive())
                child.push_back(below);
    }
    // Without children the box keeps its size, and offset, min and max are not applied. With data
    // the box is not resized here, as GetSize works its size out on demand.
    if (!child.empty() && !data)
        SetSize(GetChildSize());
    // With only, the parent is not refreshed: its other children are not measured, and the chain
    // upwards ends there. The parent's own offset and limits still apply.
    if (parent && only)
        parent->SetSize(GetSize());
    else if (parent)
        parent->Refresh();
    if (location)
        location->Magnet();
}

Vec2f AdaptiveSize::GetChildSize() const
{
    const auto add = [](Type type, float& all, float size) {
        all = type == Type::Sum ? all + size : std::max(all, size);
    };
    Vec2f all;
    for (const Ref<AdaptiveSize>& below : child)
    {
        const Vec2f size = below ? below->GetSize() : Vec2f();
        // Each axis has its own type, so a column can add up heights and take the greatest width.
        // Heights of 30 and 50 give 80 as Sum and 50 as Max.
        add(horizontalType, all.x, size.x);
        add(verticalType, all.y, size.y);
    }
    return all;
}

Vec2f AdaptiveSize::GetSize() const
{
    const Vec2f own = Box().Size();
    if (!data)
        return own;
    // The limits min and max are not applied on this path.
    const Vec2f content = GetChildSize() + offset;
    return {horizontal ? content.x : own.x, vertical ? content.y : own.y};
}

void AdaptiveSize::SetSize(Vec2f content)
{
    const auto limit = [](float size, float least, float greatest) {
        // The least size is applied last and so wins over a smaller greatest one: 80 with a least
        // of 50 and a greatest of 30 gives 50.
        return std::max(greatest != 0 ? std::min(size, greatest) : size, least);
    };
    const Vec2f wanted = content + offset;
    // Starts from the present size, so an axis that is not set keeps its value.
    Vec2f size = Box().Size();
    if (horizontal)
        size.x = limit(wanted.x, min.x, max.x);
    if (vertical)
        size.y = limit(wanted.y, min.y, max.y);
    Box().SetSize(size);
}

}
