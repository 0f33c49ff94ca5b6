/*
 * Builds a list of alternative groups, each a list of objects with their tests. Tests collect on
 * Current, UpdateAnd moves the object into Part, and UpdateOr moves Part into All, so both must
 * run in that order before the result is read. For example,
 * And(A).Exist().And(B).Exist().Or().NoExist() gives two groups: A and B exist, or B does not.
 */
#include "game/mapdata/builders/CheckBuilder.h"

#include "framework/client/logic/streams/SerializeInt.h"

#include <algorithm>
#include <utility>

namespace Qel::MapData {

// The tests of one family follow each other in the order of their modes.
template <class Mode>
static CheckType TestOfMode(Mode mode, CheckType first, CheckType last)
{
    // The mode is an offset from the first test of the family: 0 gives `first`, 1 the one after
    // it. An offset past `last` would run into another family, so it gives None.
    const int code = static_cast<int>(first) + static_cast<int>(mode);
    return code <= static_cast<int>(last) ? static_cast<CheckType>(code) : CheckType::None;
}

void CheckState::Clear()
{
    All.clear();
    Part.clear();
    Current.reset();
}

CheckBuilder& CheckBuilder::And(DataType type, Value id)
{
    UpdateAnd();
    Edit().Current.emplace(type, std::move(id));
    return *this;
}

CheckBuilder& CheckBuilder::UpdateAnd()
{
    CheckState& state = Edit();
    if (state.Current && !state.Current->Checks.empty())
    {
        state.Part.push_back(*state.Current);
        // Only the tests are cleared. The object stays current, so tests after Or apply to it
        // without another And.
        state.Current->Checks.clear();
    }
    return *this;
}

CheckBuilder& CheckBuilder::UpdateOr()
{
    if (CheckState& state = Edit(); !state.Part.empty())
        state.All.push_back(std::exchange(state.Part, {}));
    return *this;
}

CheckBuilder& CheckBuilder::Parse(const Value& lists)
{
    // The groups are gathered aside first, so an exception on a later one leaves the builder as it
    // was. They go straight to All and do not touch the open group.
    CheckLists groups;
    for (const Value& group : lists.Items())
    {
        if (!group.IsArray())
            group.Refuse("a group of checks");
        groups.push_back(Wire::Records<CheckData>(group));
    }
    std::ranges::move(groups, std::back_inserter(Edit().All));
    return *this;
}

CheckBuilder& CheckBuilder::Data(std::string_view key, int32_t value, CheckIntMode mode)
{
    return Add(TestOfMode(mode, CheckType::Equal, CheckType::Less), key, 0, value);
}

CheckBuilder& CheckBuilder::Position(std::string_view key, Vec2i position, bool equal)
{
    return Add(equal ? CheckType::PositionEqual : CheckType::PositionUnEqual, key, 0,
               Corvane::Logic::SerializeInt::Vector2Int(position));
}

CheckBuilder& CheckBuilder::List(std::string_view extend, int32_t index, Value value, CheckIntMode mode)
{
    return Add(TestOfMode(mode, CheckType::ListEqual, CheckType::ListLess), extend, index, std::move(value));
}

CheckBuilder& CheckBuilder::Set(std::string_view extend, Value value, CheckExistMode mode)
{
    return Add(TestOfMode(mode, CheckType::SetExist, CheckType::SetNoExist), extend, 0, std::move(value));
}

CheckBuilder& CheckBuilder::Sorted(std::string_view extend, int32_t index, Value value, CheckSortedMode mode)
{
    return Add(TestOfMode(mode, CheckType::SortedExist, CheckType::SortedLess), extend, index,
               std::move(value));
}

CheckBuilder& CheckBuilder::Sustain(std::string_view key, int32_t type, int32_t delay, CheckExistMode mode)
{
    // The type travels in the index slot and the delay in the value slot.
    return Add(TestOfMode(mode, CheckType::SustainTimeExist, CheckType::SustainTimeNoExist), key, type,
               delay);
}

CheckLists CheckBuilder::Data()
{
    // Or closes the open object and group first; otherwise the last tests would be left out.
    return *this ? Finish(Or().Built().All) : CheckLists();
}

CheckBuilder& CheckBuilder::Add(CheckType type, std::string_view key, int32_t index, Value value)
{
    std::optional<CheckData>& current = Edit().Current;
    if (!current)
        throw std::logic_error("A test needs an object: call And first");
    current->Checks.emplace_back(type, key, index, std::move(value));
    return *this;
}

}
