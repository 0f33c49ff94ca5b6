/*
 * Makes the children act as one group of switches whose state is a single position or an array of
 * positions. Each bind numbers the children, listens to them and sets each one's value; a child's
 * report comes back through ChangeSelect, which gives Change the new position or the edited array.
 */
#include "framework/ui/selections/SelectChildHelper.h"

#include "framework/ui/selections/Selection.h"

namespace Qel {

const FieldTable& SelectChildHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SelectChildHelper>("SelectChildHelper")
            .Base<NodeHelper>()
            .Add("dataType", &SelectChildHelper::dataType, "Int for one position, List for several");
    return table;
}

// At each bind: inside a list, other nodes give the children the row's index.
void SelectChildHelper::NumberChildren()
{
    for (size_t i = 0; i < child.size(); i++)
        if (NodeHelper* node = child[i].Get())
        {
            node->SetIndex(int32_t(i));
            node->OnIndexChange(UntilDestroyed(
                [this](int32_t position, bool selected) { ChangeSelect(position, selected); }));
        }
}

void SelectChildHelper::BindInt(int32_t value)
{
    NumberChildren();
    for (size_t i = 0; i < child.size(); i++)
        if (child[i])
            child[i]->SetValue(int32_t(i) == value);
}

void SelectChildHelper::BindList(const Json& array)
{
    NumberChildren();
    // Anything but an array counts as nothing chosen. An array is kept, since ChangeSelect edits
    // it at the next report.
    actionList = array.IsArray() ? array : Json::Array();
    for (size_t i = 0; i < child.size(); i++)
        if (child[i])
            child[i]->SetValue(Selection::Has(actionList, int32_t(i)));
}

void SelectChildHelper::ChangeSelect(int32_t position, bool selected)
{
    // With Int, switching a child off reports nothing, so the chosen position can be replaced but
    // not cleared from here.
    if (dataType != BindDataType::Int)
        Change(Selection::Edit(actionList, position, selected));
    else if (selected)
        Change(position);
}

}
