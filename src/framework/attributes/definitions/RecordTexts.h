#pragma once

#include "engine/base/text/Format.h"
#include "engine/base/values/Value.h"

#include <string>
#include <string_view>
#include <vector>

// How lists of rule records are written to the log and exported.
namespace Qel::RecordTexts {

// The name of the list and each item after its position.
template <class Record>
std::string ToString(std::string_view name, const std::vector<Record>& records)
{
    std::string text = std::string(name) + ": ";
    for (size_t i = 0; i < records.size(); i++)
        text += Format(" index->{0} value->{1}", i, records[i].ToString());
    return text;
}

template <class Record>
Value ToObject(const std::vector<Record>& records)
{
    ValueArray items;
    for (const Record& record : records)
        items.push_back(record.ToObject());
    return items;
}

inline Value ToObject(const std::vector<int32_t>& numbers)
{
    return ValueArray(numbers.begin(), numbers.end());
}

}
