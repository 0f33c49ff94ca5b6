/*
 * Shows a selection on the children and reports what the player wants to change in it. Both binds
 * store the chosen positions in actionList, and BindChild gives each child its index and whether
 * it is chosen. A child's change comes back through ChangeSelect, which passes it on with Change.
 */
#include "framework/ui/conditions/SelectChildHelper.h"

#include "framework/ui/conditions/Selection.h"

namespace Qel {

const FieldTable& SelectChildHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SelectChildHelper>("SelectChildHelper")
            .Base<NodeHelper>()
            .Add("dataType", &SelectChildHelper::dataType, "Int for one position, List for several");
    return table;
}

void SelectChildHelper::BindInt(int32_t value)
{
    // The list is rebuilt only if it is not already this one position; the children are told again
    // either way.
    if (actionList.Count() != 1 || !(actionList[0] == Json(value)))
        actionList = Json::Array({value});
    BindChild();
}

void SelectChildHelper::BindList(const Json& array)
{
    actionList = array;
    BindChild();
}

void SelectChildHelper::BindChild()
{
    // An empty slot still counts: if slot 1 is empty, the next child keeps position 2.
    for (size_t i = 0; i < child.size(); i++)
        if (NodeHelper* node = child[i].Get())
        {
            node->SetIndex(int32_t(i));
            node->OnIndexChange(
                life.Guard([this](int32_t position, bool selected) { ChangeSelect(position, selected); }));
            node->SetValue(Selection::Has(actionList, int32_t(i)));
        }
}

void SelectChildHelper::ChangeSelect(int32_t position, bool selected)
{
    // For a single position only a selection is reported. Deselecting the chosen child reports
    // nothing, so the choice cannot be cleared this way.
    if (dataType != BindDataType::Int)
        Change(Selection::Edit(actionList, position, selected));
    else if (selected)
        Change(position);
}

}
