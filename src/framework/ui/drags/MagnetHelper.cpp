/*
 * Registers the invert setting, which decides the bound value for which IsAllowed returns true.
 */
#include "framework/ui/drags/MagnetHelper.h"

namespace Qel {

const FieldTable& MagnetHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MagnetHelper>("MagnetHelper")
            .Base<NodeHelper>()
            .Add("invert", &MagnetHelper::invert, "Attract while the value is false");
    return table;
}

}
