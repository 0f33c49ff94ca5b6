/*
 * Describes the block and item template lists in one field table, built at the first call and
 * shared by later ones.
 */
#include "game/terrain/blocks/BuildData.h"

namespace Qel {

const FieldTable& BuildData::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BuildData>("BuildData")
            .Add("bList", &BuildData::bList, "The pieces that blocks show; add new ones at the end")
            .Add("iList", &BuildData::iList, "The items that stand on blocks; add new ones at the end");
    return table;
}

}
