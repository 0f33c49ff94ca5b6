/*
 * Shows the object whose key equals the bound text and hides the rest, with other as the fallback.
 * Init calls BindEvent for the nodes on all these objects, shown or not; each bind then goes
 * through BindText to Show, which activates the object and hands its node the data.
 */
#include "framework/ui/selections/SelectShowHelper.h"

#include "engine/tree/SceneObject.h"

namespace Qel {

const FieldTable& SelectShowHelper::SelectShowItem::Fields()
{
    static const FieldTable table = FieldTable::Of<SelectShowItem>("SelectShowItem")
                                        .Add("key", &SelectShowItem::key, "The text that chooses it")
                                        .Add("obj", &SelectShowItem::obj, "What is shown then");
    return table;
}

const FieldTable& SelectShowHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SelectShowHelper>("SelectShowHelper")
            .Base<NodeHelper>()
            .Add("list", &SelectShowHelper::list, "The objects by key")
            .Add("other", &SelectShowHelper::other, "Shown for texts that the list lacks");
    return table;
}

void SelectShowHelper::Init()
{
    NodeHelper::Init();
    for (const SelectShowItem& item : list)
        if (NodeHelper* node = item.obj ? item.obj->Find<NodeHelper>() : nullptr)
            BindEvent(node);
    if (NodeHelper* node = other ? other->Find<NodeHelper>() : nullptr)
        BindEvent(node);
}

void SelectShowHelper::BindText(std::string_view text)
{
    const ::SceneObject* shown = nullptr;
    for (const SelectShowItem& item : list)
    {
        ::SceneObject* object = item.obj.Get();
        if (!object)
            continue;
        if (item.key != text)
        {
            // One object may stand under several keys. If it is listed for A and then for B, the
            // text A shows it at the first entry, and the second must not hide it again.
            if (object != shown)
                object->SetActive(false);
            continue;
        }
        shown = object;
        Show(*object);
    }
    // A matching entry with an empty reference does not count as a match, so other is shown then
    // too.
    if (other && shown)
        other->SetActive(false);
    else if (other)
        Show(*other);
}

void SelectShowHelper::Show(::SceneObject& object)
{
    object.SetActive(true);
    if (NodeHelper* node = object.Find<NodeHelper>())
    {
        // The child list is replaced, not extended, so the data goes to the node just shown and
        // not to those shown before.
        child.assign(1, node);
        SetChildData(data);
    }
}

}
