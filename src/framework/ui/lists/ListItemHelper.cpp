/*
 * Adds a chosen state to a pressable item and passes it on to other nodes. The state comes from
 * selectKey in the item's data, or from a caller of SetSelect such as the list.
 */
#include "framework/ui/lists/ListItemHelper.h"

namespace Qel {

const FieldTable& ListItemHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ListItemHelper>("ListItemHelper")
            .Base<ItemButton>()
            .Add("selectKey", &ListItemHelper::selectKey, "Path of whether it is chosen")
            .Add("selectList", &ListItemHelper::selectList, "Nodes that are told whether it is chosen");
    return table;
}

void ListItemHelper::SetData(const Json& object)
{
    ItemButton::SetData(object);
    // Without a path, binding leaves the shown choice untouched.
    if (!selectKey.IsEmpty())
        SetSelect(selectKey.Get(data).ToBool());
}

void ListItemHelper::SetSelect(bool selected)
{
    for (const Ref<NodeHelper>& node : selectList)
        if (node)
            node->SetValue(selected);
}

}
