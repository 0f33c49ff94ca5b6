#pragma once

#include "framework/attributes/ObjectAttr.h"

namespace Qel {

// The data attributes of a vector by their own numbering, in which they are synchronised. The vector must
// outlive it.
class ObjectData
{
public:
    explicit ObjectData(ObjectAttr& attr) : attr(attr) {}

    int32_t Length() const;
    // What is no data attribute is told in the log, reads 0 and stores nothing.
    int32_t Get(int32_t dataIndex) const;
    void Set(int32_t dataIndex, int32_t value);
    int32_t Get(std::string_view key) const { return Get(ToDataIndex(key)); }
    void Set(std::string_view key, int32_t value) { Set(ToDataIndex(key), value); }

    std::string ToString() const;

private:
    int32_t ToDataIndex(std::string_view key) const;
    // -1 when there is none.
    int32_t ToAttrIndex(int32_t dataIndex) const;

    ObjectAttr& attr;
};

}
