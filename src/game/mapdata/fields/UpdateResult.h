#pragma once

#include "engine/base/values/Value.h"
#include "game/mapdata/wire/Codes.h"

#include <string>
#include <vector>

namespace Qel::MapData {

// What one record or update changed in an object. The object reuses it: copy it to keep it.
class UpdateResult
{
public:
    void Clear();

    // The first former value of a field is the one that stays.
    void AddField(std::string_view field, Value old);
    // Recorded without indexes, an extension counts as replaced whole.
    void AddExtend(std::string_view extend) { Indexes(extend); }
    void AddExtend(std::string_view extend, uint8_t index) { Indexes(extend).push_back(index); }
    void AddExtend(std::string_view extend, std::span<const uint8_t> indexes);

    bool IsChangeField(std::string_view field) const;
    // `old` becomes nil when the field did not change.
    bool IsChangeField(std::string_view field, Value& old) const;
    bool IsChangeExtend(std::string_view extend) const;
    bool IsChangeExtend(std::string_view extend, uint8_t index) const;
    // Whether the kind's code is among the indexes of the changed relations.
    bool IsChangeId(DataType kind) const;
    bool IsChangeNo(DataType kind) const;
    bool IsChangeOwnNode(DataType kind) const;

    std::string ToString() const;

    // In the order of the changes. An update has few, so a search beats a hash.
    std::vector<std::pair<std::string, Value>> ChangeFields;
    std::vector<std::pair<std::string, std::vector<uint8_t>>> ChangeExtend;
    // The indexes of the relations whose lists of ids, numbers and nodes changed.
    std::vector<uint8_t> DependId;
    std::vector<uint8_t> DependNo;
    std::vector<uint8_t> DependNode;

private:
    std::vector<uint8_t>& Indexes(std::string_view extend);
};

}
