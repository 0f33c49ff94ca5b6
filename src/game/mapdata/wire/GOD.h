#pragma once

#include "engine/base/values/Value.h"

#include <string>
#include <vector>

namespace Qel::Corvane::Logic {
struct ExtendItem;
}

namespace Qel::MapData {

// An ordered list of key names: a key's place is its element's number in an extension list.
class GOD
{
public:
    GOD() = default;
    explicit GOD(std::vector<std::string> names) : names(std::move(names)) {}

    // -1 for a name that is not in the list.
    int32_t Get(std::string_view name) const;
    // Throws DataError outside the list.
    const std::string& Get(int32_t index) const;
    int32_t operator[](std::string_view name) const { return Get(name); }
    const std::string& operator[](int32_t index) const { return Get(index); }
    std::vector<int32_t> List(const std::vector<std::string>& wanted) const;
    std::vector<int32_t> Dynamic(const std::vector<std::string>& wanted) const { return List(wanted); }

    // One element for each key; those past the defaults have no value. More defaults than keys throw
    // DataError.
    std::vector<Corvane::Logic::ExtendItem> MergeExtend(std::span<const Value> defaults) const;
    // The defaults as they are, then the form of an empty element for each further key.
    Value Merge(std::span<const Value> defaults) const;

private:
    std::vector<std::string> names;
};

}
