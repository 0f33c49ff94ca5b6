/*
 * Collects layout groups whose children need placing and arranges them in one pass. Request puts a
 * group on a shared waiting list, and ArrangeRequested walks that list and empties it. Enabling a
 * group links it to the Rect of its object, through which changes of size come back as requests.
 */
#include "engine/view/ui/layout/LayoutGroup.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/layout/Rect.h"

namespace {

std::vector<Ref<LayoutGroup>>& Waiting()
{
    static std::vector<Ref<LayoutGroup>> groups;
    return groups;
}

}

const FieldTable& LayoutGroup::Fields()
{
    static const FieldTable table = FieldTable::Of<LayoutGroup>("LayoutGroup")
                                        .Add("padding", &LayoutGroup::padding,
                                             "Left, bottom, right, top: what stays free round the children")
                                        .Add("align", &LayoutGroup::align,
                                             "Where the children go in larger boxes: [0, 1] is the top left");
    return table;
}

void LayoutGroup::SetPadding(Vec4f value)
{
    padding = value;
    Request();
}

void LayoutGroup::Request()
{
    if (requested)
        return;
    requested = true;
    Waiting().push_back(this);
}

void LayoutGroup::ArrangeRequested()
{
    // Arranging may resize a child that is a group itself: it joins the end of the list.
    std::vector<Ref<LayoutGroup>>& waiting = Waiting();
    constexpr size_t tooMany = 100000;
    // Counts by index, since a request made during Arrange appends to the list and may move its
    // storage. The limit ends groups that keep requesting each other.
    for (size_t i = 0; i < waiting.size() && i < tooMany; i++)
    {
        LayoutGroup* group = waiting[i].Get();
        if (!group)
            continue;
        if (group->IsActive())
            group->Arrange();
        // Cleared after Arrange, so that the requests the group causes by resizing its own
        // children are ignored instead of listing it again.
        group->requested = false;
    }
    waiting.clear();
}

void LayoutGroup::OnEnable()
{
    Object().FindOrAdd<Rect>()->group = this;
    Request();
}

void LayoutGroup::OnDisable()
{
    // Another group may have registered since, and its link must stay.
    if (Rect* rect = Object().Find<Rect>(); rect && rect->group == this)
        rect->group = nullptr;
}

std::vector<Rect*> LayoutGroup::Children() const
{
    std::vector<Rect*> shown;
    for (size_t i = 0; i < Object().ChildCount(); i++)
        if (SceneObject* child = Object().Child(i); child->IsActive())
            if (Rect* rect = child->Find<Rect>())
                shown.push_back(rect);
    return shown;
}

Vec2f LayoutGroup::Start(Vec2f needed) const
{
    const Rect* rect = Object().Find<Rect>();
    if (!rect)
        return {};
    // Needed includes the padding. In a box 200 high with 50 needed, 150 are spare, and an align.y
    // of 1 lifts the children by all of them.
    const Vec2f spare = rect->Size() - needed;
    return rect->Low() + Vec2f{padding.x + spare.x * align.x, padding.y + spare.y * align.y};
}
