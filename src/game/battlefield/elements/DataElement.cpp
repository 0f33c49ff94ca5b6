/*
 * Describes the fields of the elements filed by type and id, and ties an item to its skin. Items
 * and free elements both derive their tables from DataElement, which builds on CoreElement.
 */
#include "game/battlefield/elements/DataElement.h"

#include "engine/base/fields/FieldTable.h"
#include "game/battlefield/skins/LightSkins.h"

namespace Velkarn::Elements {

const FieldTable& DataElement::Fields()
{
    static const FieldTable table = FieldTable::Of<DataElement>("DataElement").Base<CoreElement>();
    return table;
}

const FieldTable& ItemElement::Fields()
{
    static const FieldTable table = FieldTable::Of<ItemElement>("ItemElement").Base<DataElement>();
    return table;
}

void ItemElement::InitData(const std::shared_ptr<Item>&)
{
    // The item itself is not read; a skin without an ItemSkin is left alone.
    if (ItemSkin* itemSkin = skin ? skin->Find<ItemSkin>() : nullptr)
        itemSkin->Init(*this);
}

const FieldTable& FreeElement::Fields()
{
    static const FieldTable table = FieldTable::Of<FreeElement>("FreeElement").Base<DataElement>();
    return table;
}

}
