#pragma once

#include "game/mapdata/builders/PooledBuilder.h"
#include "game/mapdata/changes/CheckData.h"

namespace Qel::MapData {

struct CheckState
{
    void Clear();

    CheckLists All;
    std::vector<CheckData> Part;
    std::optional<CheckData> Current;
};

// The conditions under which the server applies something. And names an object, the tests follow it, and Or
// starts an alternative. A builder that is given a check takes its lists at once; nullptr stands for none.
class CheckBuilder : public PooledBuilder<CheckBuilder, CheckState>
{
public:
    using PooledBuilder::PooledBuilder;

    CheckBuilder& And(DataType type, Value id);
    CheckBuilder& Or() { return UpdateAnd().UpdateOr(); }
    // Close the current object and the current group; an empty one is dropped.
    CheckBuilder& UpdateAnd();
    CheckBuilder& UpdateOr();
    // Appends closed groups from their wire form.
    CheckBuilder& Parse(const Value& lists);

    // The tests. Before the first And they throw std::logic_error.
    CheckBuilder& Exist() { return Add(CheckType::Exist, {}, 0, {}); }
    CheckBuilder& NoExist() { return Add(CheckType::NoExist, {}, 0, {}); }
    CheckBuilder& Data(std::string_view key, int32_t value) { return Add(CheckType::Data, key, 0, value); }
    CheckBuilder& Data(std::string_view key, int32_t value, CheckIntMode mode);
    CheckBuilder& Position(std::string_view key, Vec2i position, bool equal);
    CheckBuilder& List(std::string_view extend, int32_t index, Value value, CheckIntMode mode);
    CheckBuilder& Set(std::string_view extend, Value value, CheckExistMode mode);
    CheckBuilder& Sorted(std::string_view extend, int32_t index, Value value, CheckSortedMode mode);
    CheckBuilder& Sustain(std::string_view key, int32_t type, int32_t delay, CheckExistMode mode);

    // Terminal. No builder gives no groups.
    CheckLists Data();

private:
    CheckBuilder& Add(CheckType type, std::string_view key, int32_t index, Value value);
};

}
