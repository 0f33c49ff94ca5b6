/*
 * Turns a bound truth value into an on or off state and calls a hook when that changes.
 */
#include "framework/ui/AllowHelper.h"

namespace Qel {

const FieldTable& AllowHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AllowHelper>("AllowHelper")
            .Base<NodeHelper>()
            .Add("allow", &AllowHelper::allow, "It is on until a value is bound")
            .Add("invert", &AllowHelper::invert, "It is on while the value is false");
    return table;
}

void AllowHelper::BindBool(bool value)
{
    const bool wanted = value != invert;
    // With invert set, false switches it on; binding the same value again calls nothing.
    if (std::exchange(allow, wanted) != wanted)
        OnAllowChange();
}

}
