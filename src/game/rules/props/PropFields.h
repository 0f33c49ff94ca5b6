#pragma once

#include "game/mapdata/wire/Sustain.h"
#include "game/rules/props/Prop.h"

// Makes the lines of a table of fields. For the source files of groups and objects only.
namespace Qel::MapData::Strategy::PropTable {

// From the wire, by the type of the member. Times of the server become local ones.
void Convert(const Value& wire, bool& into);
void Convert(const Value& wire, uint8_t& into);
void Convert(const Value& wire, int32_t& into);
void Convert(const Value& wire, int64_t& into);
void Convert(const Value& wire, std::string& into);
void Convert(const Value& wire, Vec2i& into);
void Convert(const Value& wire, std::optional<PositionInt>& into);
void Convert(const Value& wire, std::vector<Vec2i>& into);
void Convert(const Value& wire, std::vector<int32_t>& into);
void Convert(const Value& wire, std::vector<std::string>& into);
void Convert(const Value& wire, std::shared_ptr<const BaseData>& into);

template <class Code>
    requires std::is_enum_v<Code>
void Convert(const Value& wire, Code& into)
{
    into = static_cast<Code>(wire.ToByte());
}

// 0 and below stay as they are: they mean "no time".
int64_t LocalTime(int64_t serverMilliseconds);

template <std::derived_from<TimedState> State>
void Convert(const Value& wire, std::shared_ptr<const State>& into)
{
    if (wire.IsNil())
        return into.reset();
    auto state = std::make_shared<State>(wire);
    state->Start = LocalTime(state->Start);
    state->Time = LocalTime(state->Time);
    into = std::move(state);
}

template <class T>
Value Box(const T& value)
{
    if constexpr (std::is_enum_v<T>)
        return Wire::Byte(value);
    else
        return value;
}
template <class T>
Value Box(const std::vector<T>& list)
{
    return Wire::Values(list);
}
template <class T>
Value Box(const std::shared_ptr<const T>& record)
{
    return record ? Value::Object(record) : Value();
}
inline Value Box(const std::optional<PositionInt>& position)
{
    return position ? Value(position->ToVector2Int()) : Value();
}

// A field counts as changed when the new value differs from the stored one.
struct Compared
{
    static void Read(const Value& wire, auto& into) { Convert(wire, into); }
    static bool Changes(const auto& stored, const auto& fresh, const Value&) { return stored != fresh; }
};

// It counts as changed whenever it is sent.
struct Always : Compared
{
    static bool Changes(const auto&, const auto&, const Value&) { return true; }
};

// An empty direction always counts.
struct Direction : Compared
{
    static bool Changes(Vec2i stored, Vec2i fresh, const Value& wire)
    {
        return wire.BytesView().empty() || stored != fresh;
    }
};

// Stored as a local time, but compared as the server sent it.
struct ServerTime
{
    static void Read(const Value& wire, int64_t& into) { into = LocalTime(wire.ToInt64()); }
    static bool Changes(int64_t stored, int64_t, const Value& wire) { return stored != wire.ToInt64(); }
};

template <class Holder, class T>
T& MemberOf(BaseProp& holder, T Holder::* member)
{
    return static_cast<Holder&>(holder).*member;
}

template <auto member, class Rule = Compared>
constexpr PropField Field(std::string_view key)
{
    return {
        .key = key,
        .get = [](const BaseProp& holder) { return Box(MemberOf(const_cast<BaseProp&>(holder), member)); },
        .read = [](BaseProp& holder, const Value& wire) { Rule::Read(wire, MemberOf(holder, member)); },
        .update =
            [](BaseProp& holder, const Value& wire, Value& old) {
                auto& stored = MemberOf(holder, member);
                std::remove_reference_t<decltype(stored)> fresh{};
                Rule::Read(wire, fresh);
                if (!Rule::Changes(stored, fresh, wire))
                    return false;
                old = Box(stored);
                stored = std::move(fresh);
                return true;
            },
        .check =
            [](const Value& wire) {
                std::remove_reference_t<decltype(MemberOf(std::declval<BaseProp&>(), member))> fresh{};
                Rule::Read(wire, fresh);
            }};
}

}
