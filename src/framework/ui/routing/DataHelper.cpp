/*
 * Registers the two settings of the node: the kind of value it takes and the listener that gets
 * it.
 */
#include "framework/ui/routing/DataHelper.h"

namespace Qel {

const FieldTable& DataHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DataHelper>("DataHelper")
            .Base<NodeHelper>()
            .Add("dataType", &DataHelper::dataType, "The kind of the value; a Double is not handed on")
            .Add("notice", &DataHelper::notice, "The listener");
    return table;
}

}
