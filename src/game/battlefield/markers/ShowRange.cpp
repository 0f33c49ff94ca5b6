/*
 * Scales the unit-wide picture to the full width of the range.
 */
#include "game/battlefield/markers/ShowRange.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"

const FieldTable& ShowRange::Fields()
{
    static const FieldTable table = FieldTable::Of<ShowRange>("ShowRange").Base<RangeMarker>();
    return table;
}

void ShowRange::SetSize(int32_t s)
{
    size = s;
    // A size of 3 at radius 1.5 gives 9.
    const float width = radius * 2 * float(s);
    Object().SetLocalScale({width, 1, width});
}
