#pragma once

#include "engine/base/values/Value.h"

#include <string>
#include <vector>

namespace Qel::Corvane::Logic {
struct ExtendItem;
}

namespace Qel::MapData::Strategy {

// The elements of an extension list, by number. One that was never set reads as the integer 0.
class DynamicList
{
public:
    static constexpr int32_t maxIndex = 65535;

    // Throws DataError for a number below 0 or above maxIndex.
    static void CheckIndex(int32_t index);

    size_t Size() const { return values.size(); }
    Value Get(int32_t index) const;
    Value operator[](int32_t index) const { return Get(index); }
    // Grows the list as needed; the number is checked first.
    void Set(int32_t index, Value value);
    // The items take the places in which they are listed.
    void Reset(const std::vector<Corvane::Logic::ExtendItem>& items);

    // Nil gives false, 0 and "". A value of a kind that does not convert throws DataError.
    bool Bool(int32_t index) const;
    int32_t Int(int32_t index) const;
    std::string String(int32_t index) const { return Get(index).ToText(); }

private:
    std::vector<Value> values;
};

// A list of integers as MessagePack bytes.
namespace DynamicIntArray {

std::vector<int32_t> Parse(const Value& bytes);
Value Format(const std::vector<int32_t>& values);

}

}
