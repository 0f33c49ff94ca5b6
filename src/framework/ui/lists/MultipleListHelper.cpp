/*
 * Spreads one Json value over a fixed row of child helpers. The dataType field picks the route: an
 * array goes through BindList by position, an object through BindObject by each slot's key. Both
 * end in Fill, which passes a slot its share.
 */
#include "framework/ui/lists/MultipleListHelper.h"

namespace Qel {

const FieldTable& MultipleListHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MultipleListHelper>("MultipleListHelper")
            .Base<NodeHelper>()
            .Add("list", &MultipleListHelper::list, "The slots, in order")
            .Add("dataType", &MultipleListHelper::dataType, "List, or Object for slots with keys");
    return table;
}

// A missing element gives the slot false and an empty object, and an object is passed on whole.
// Any other element, say the number 5, gives true but only a default Json as data.
void MultipleListHelper::Fill(NodeHelper& slot, const Json& element)
{
    BindEvent(&slot);
    slot.SetValue(!element.IsNone());
    slot.SetData(element.IsNone() ? Json::Object() : element.IsObject() ? element : Json());
}

void MultipleListHelper::BindList(const Json& array)
{
    // The loop counts slots, not elements, so with 3 slots and 5 elements the last two are
    // dropped.
    for (size_t i = 0; i < list.size(); i++)
        if (NodeHelper* slot = list[i].Get())
        {
            slot->SetIndex(int32_t(i));
            Fill(*slot, array.At(i));
        }
}

void MultipleListHelper::BindObject(const Json& object)
{
    for (const Ref<NodeHelper>& slot : list)
        if (slot)
            Fill(*slot, object[slot->key]);
}

}
