/*
 * Fills a group from one row, ID before KEY.
 */
#include "framework/attributes/Group.h"

#include "framework/core/RowReader.h"

namespace Qel {

Group::Group(const Value& cells)
{
    RowReader row(cells);
    Id = row.Integer("ID");
    Key = row.AnyText("KEY");
}

}
