/*
 * Resolves a text to an element, shows a copy of it and arranges an arrow and a text panel around
 * its place. BindText runs the steps in order: it removes the old copy, lets Aim set obj and
 * point, then creates, places and shows the new copy. A null obj after Aim means that there is no
 * target, and hides the whole. OnUpdate repeats UpdateItem, so the copy follows its element.
 */
#include "framework/ui/feedback/GuideTipHelper.h"

#include "engine/tree/templates/ObjectCopy.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/messages/SystemInput.h"

#include <algorithm>
#include <charconv>

namespace Qel {

const FieldTable& GuideTipItemHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<GuideTipItemHelper>("GuideTipItemHelper")
            .Base<NodeHelper>()
            .Add("obj", &GuideTipItemHelper::obj, "The point that the arrow marks");
    return table;
}

const FieldTable& GuideTipHelper::GuideItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<GuideTipHelper::GuideItem>("GuideItem")
            .Add("key", &GuideTipHelper::GuideItem::key, "What the page calls it")
            .Add("obj", &GuideTipHelper::GuideItem::obj, "The element")
            .Add("data", &GuideTipHelper::GuideItem::data, "Given to the node of the copy")
            .Add("type", &GuideTipHelper::GuideItem::type,
                 "With list, the element's children are addressed by index");
    return table;
}

const FieldTable& GuideTipHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<GuideTipHelper>("GuideTipHelper")
            .Base<NodeHelper>()
            .Add("list", &GuideTipHelper::list, "The elements that it can point at")
            .Add("body", &GuideTipHelper::body, "Parent of the copy")
            .Add("arrow", &GuideTipHelper::arrow, "Placed on the element")
            .Add("content", &GuideTipHelper::content, "The panel with the text")
            .Add("contentArrow", &GuideTipHelper::contentArrow, "The panel's small arrow")
            .Add("contentOffset", &GuideTipHelper::contentOffset,
                 "Position of the panel; mirrored on the right half of the screen")
            .Add("contentArrowOffset", &GuideTipHelper::contentArrowOffset,
                 "Position of its arrow; mirrored likewise");
    return table;
}

void GuideTipHelper::BindText(std::string_view text)
{
    // Cleared before the lookup, so that a text without a target leaves no old copy behind and the
    // old obj is not mistaken for a hit.
    ClearItem();
    obj = nullptr;
    const size_t colon = text.find(':');
    // Without a colon the whole text is the key; "bag:2" gives the key "bag" and the place "2".
    const auto entry = std::ranges::find(list, text.substr(0, colon), &GuideItem::key);
    // An empty text is ruled out separately, since it would match an entry with an empty key. For
    // a list, a missing place means the first child.
    if (!text.empty() && entry != list.end() && entry->obj)
        Aim(*entry, colon == text.npos ? "0" : text.substr(colon + 1));
    if (!obj)
        return Hide();
    // Only Aim can have set obj, so entry is valid here. The copy's node gets true for a list,
    // otherwise the entry's data flag.
    CreateItem(entry->type == "list" || entry->data);
    UpdateItem();
    Show();
}

void GuideTipHelper::Aim(const GuideItem& entry, std::string_view place)
{
    if (entry.type != "list")
    {
        obj = point = entry.obj;
        return;
    }
    // The 8-bit type limits the place to 255: "300" fails to parse, as does a text without leading
    // digits. Then, or if there is no such child, obj stays null and BindText hides the guide.
    uint8_t at = 0;
    if (std::from_chars(place.data(), place.data() + place.size(), at).ec != std::errc() ||
        at >= entry.obj->ChildCount())
        return;
    obj = entry.obj->Child(at);
    const GuideTipItemHelper* marked = obj->Find<GuideTipItemHelper>();
    // obj is what gets copied, point is what the arrow marks; they differ only if the child names
    // a point of its own.
    point = marked && marked->obj ? marked->obj : obj;
}

void GuideTipHelper::ClearItem()
{
    if (item)
        item->DestroyNow();
}

void GuideTipHelper::CreateItem(bool flag)
{
    // Without a body, the copy becomes a child of this node's object.
    item = Instantiate(*obj, body ? body.Get() : &Object());
    item->SetActive(true);
    if (NodeHelper* node = item->Find<NodeHelper>())
        node->SetValue(flag);
}

void GuideTipHelper::UpdateItem()
{
    // OnUpdate also comes here when there is no target yet.
    if (!obj || !item)
        return;
    const SystemInput& input = SystemInput::Get();
    const Vec3f place = obj->Position();
    // Moved before the copy and the arrow, because children would be carried along if they were
    // placed first.
    Object().SetPosition(place);
    if (const Rect* box = obj->Find<Rect>())
        item->FindOrAdd<Rect>()->SetSize(box->Size());
    item->SetPosition(place);
    if (arrow)
    {
        // In the top quarter of the screen the arrow is turned round: on a height of 1000, above
        // 750. The element's place decides this, even if the arrow sits on another point.
        const bool isNearTop = place.y > 0.75f * input.screenSize.y;
        arrow->SetPlace(point ? point->Position() : place, FromEuler({0, 0, isNearTop ? 180.0f : 0}));
    }
    PlaceText(place.x < input.screenCenter.x);
}

void GuideTipHelper::PlaceText(bool isLeft) const
{
    // An x of 40 stays 40 on the left half and becomes -40 on the right; y and z are kept.
    const auto mirrored = [isLeft](Vec3f offset) {
        return Vec3f{isLeft ? offset.x : -offset.x, offset.y, offset.z};
    };
    if (content)
    {
        // The pivot is the upper left corner on the left half and the upper right one on the right
        // half, so the panel extends toward the middle of the screen.
        content->FindOrAdd<Rect>()->SetPivot({isLeft ? 0.0f : 1, 1});
        content->SetLocalPosition(mirrored(contentOffset));
    }
    if (contentArrow)
    {
        contentArrow->SetLocalPosition(mirrored(contentArrowOffset));
        contentArrow->SetLocalRotation(FromEuler({0, 0, isLeft ? 0 : 180.0f}));
    }
}

}
