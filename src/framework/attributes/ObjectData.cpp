/*
 * Gives access to an ObjectAttr through the shorter numbering of data attributes, and holds no
 * values itself. Each access translates the data index through the manager's list and then uses
 * the attribute vector.
 */
#include "framework/attributes/ObjectData.h"

#include "engine/base/Log.h"
#include "framework/attributes/AttrManager.h"

namespace Qel {

int32_t ObjectData::Length() const
{
    return attr.Manager().DataLength();
}

int32_t ObjectData::Get(int32_t dataIndex) const
{
    // If the list of data indexes were 4 and 9, data index 1 would read position 9 of the vector.
    const int32_t attrIndex = ToAttrIndex(dataIndex);
    return attrIndex < 0 ? 0 : attr.Get(attrIndex);
}

void ObjectData::Set(int32_t dataIndex, int32_t value)
{
    if (const int32_t attrIndex = ToAttrIndex(dataIndex); attrIndex >= 0)
        attr.Set(attrIndex, value);
}

int32_t ObjectData::ToDataIndex(std::string_view key) const
{
    return attr.Manager().DataFromIndex(attr.Manager().AttrIndex(key));
}

int32_t ObjectData::ToAttrIndex(int32_t dataIndex) const
{
    // Guards the lookup in the list; the callers test for the -1.
    if (dataIndex >= 0 && dataIndex < Length())
        return attr.Manager().DataIndexs()[static_cast<size_t>(dataIndex)];
    ::Log::Error("ObjectData {0} not exist", dataIndex);
    return -1;
}

std::string ObjectData::ToString() const
{
    std::string text = "data->";
    for (int32_t i = 0; i < Length(); i++)
        text += Format("[{0}:{1}]", i, Get(i));
    return text;
}

}
