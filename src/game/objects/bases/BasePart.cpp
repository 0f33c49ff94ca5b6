/*
 * Builds the field table of BasePart on first use and keeps it.
 */
#include "game/objects/bases/BasePart.h"

#include "engine/base/fields/FieldTable.h"

namespace Qel {

const FieldTable& BasePart::Fields()
{
    static const FieldTable table = FieldTable::Of<BasePart>("BasePart");
    return table;
}

}
