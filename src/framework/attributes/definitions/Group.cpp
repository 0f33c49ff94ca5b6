/*
 * Reads a group's id and key from a table row; nil cells leave the defaults.
 */
#include "framework/attributes/definitions/Group.h"

#include "framework/core/tables/RowReader.h"

namespace Qel {

Group::Group(const Value& cells)
{
    if (cells.IsNil())
        return;
    RowReader row(cells);
    Id = row.Integer("id");
    Key = row.AnyText("key");
}

}
