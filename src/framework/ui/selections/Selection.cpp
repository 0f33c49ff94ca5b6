/*
 * Searches and edits an array of chosen positions. Edit changes the array it is given, although it
 * takes it as const, so a caller that keeps the array sees the change.
 */
#include "framework/ui/selections/Selection.h"

namespace Qel {

bool Selection::Has(const Json& positions, int32_t position)
{
    for (size_t i = 0; i < positions.Count(); i++)
        if (positions.At(i).ToInt() == position)
            return true;
    return false;
}

JsonArray Selection::Edit(const Json& positions, int32_t position, bool selected)
{
    if (selected)
        positions.Append(position);
    else
        positions.RemoveLast(position);
    return JsonArray(positions);
}

}
