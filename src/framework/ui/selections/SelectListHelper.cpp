/*
 * Keeps one copy of item for each element of the bound array and shows which of them are chosen.
 * BindList first matches the number of entries, then reads the choice at selectKey and sets each
 * switch. A switch reports back through ChangeSelect, which gives Change one position or the
 * edited array.
 */
#include "framework/ui/selections/SelectListHelper.h"

#include "engine/tree/templates/ObjectCopy.h"
#include "framework/ui/Beside.h"
#include "framework/ui/conditions/SwitchHelper.h"
#include "framework/ui/selections/Selection.h"

namespace Qel {

const FieldTable& SelectListHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SelectListHelper>("SelectListHelper")
            .Base<NodeHelper>()
            .Add("item", &SelectListHelper::item, "Copied for each element; it has a SwitchHelper")
            .Add("simple", &SelectListHelper::simple, "Only one can be chosen")
            .Add("selectKey", &SelectListHelper::selectKey, "Path of the chosen positions, or of the one");
    return table;
}

void SelectListHelper::SetCount(size_t count)
{
    // Surplus entries go from the end, so the others keep their indices: from five to three, the
    // entries 4 and 3 go.
    for (; list.size() > count; list.pop_back())
        if (list.back())
            list.back()->Object().Destroy();
    while (list.size() < count)
    {
        // Checked before copying, so an unsuitable item throws without leaving a stray copy in the
        // tree.
        if (!Required(item, "item").Find<SwitchHelper>())
            throw DataError("the item has no SwitchHelper");
        ::SceneObject* entry = Instantiate(*item, &Object());
        entry->SetActive(true);
        SwitchHelper* node = entry->Find<SwitchHelper>();
        list.push_back(node);
        // The entry is in the list already, so its index is the size less one, and the first gets
        // 0.
        node->SetIndex(int32_t(list.size()) - 1);
        node->OnIndexChange(
            UntilDestroyed([this](int32_t position, bool selected) { ChangeSelect(position, selected); }));
    }
}

void SelectListHelper::BindList(const Json& array)
{
    SetCount(array.Count());
    // Without a path the switches are not set here, and only the record of earlier reports is
    // dropped.
    if (selectKey.IsEmpty())
    {
        // A new one: the page may keep the array that was reported.
        if (actionList.Count() > 0)
            actionList = Json::Array();
        return;
    }
    const Json selected = selectKey.Get(data);
    // ChangeSelect edits this array later; with simple it is not used.
    if (!simple)
        actionList = selected.IsArray() ? selected : Json::Array();
    for (size_t i = 0; i < list.size(); i++)
        if (list[i])
            list[i]->SetValue(simple ? selected.ToInt() == int32_t(i)
                                     : Selection::Has(actionList, int32_t(i)));
}

void SelectListHelper::ChangeSelect(int32_t position, bool selected)
{
    if (!simple)
        Change(Selection::Edit(actionList, position, selected));
    else if (selected)
        Change(position);
}

}
