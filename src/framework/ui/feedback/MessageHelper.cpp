/*
 * Schedules a method of another component, found by its name, whenever the bound value differs
 * from invert.
 */
#include "framework/ui/feedback/MessageHelper.h"

#include "engine/tree/Classes.h"

namespace Qel {

const FieldTable& MessageHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MessageHelper>("MessageHelper")
            .Base<NodeHelper>()
            .Add("message", &MessageHelper::message, "Name of the method")
            .Add("item", &MessageHelper::item, "The component that has it")
            .Add("invert", &MessageHelper::invert, "Call it at each bind of false instead");
    return table;
}

void MessageHelper::BindBool(bool value)
{
    // The call holds its own copies of item and message, so it does not reach back into this node
    // when it runs.
    if (value != invert && needed.Get(*this, item, "item"))
        item->CallLater(message, 0, [target = item, name = message] { Classes::Call(*target, name); });
}

}
