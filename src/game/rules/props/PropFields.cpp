/*
 * Turns wire values into the types that members have. The rules in PropFields.h call Convert, and
 * the type of the member picks the overload, so a member of a new type needs one of its own.
 */
#include "game/rules/props/PropFields.h"

#include "framework/client/Client.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/mapdata/fields/DefineBase.h"

namespace Qel::MapData::Strategy::PropTable {

void Convert(const Value& wire, bool& into)
{
    into = wire.ToBool();
}

void Convert(const Value& wire, uint8_t& into)
{
    into = wire.ToByte();
}

void Convert(const Value& wire, int32_t& into)
{
    into = wire.ToInt32();
}

void Convert(const Value& wire, int64_t& into)
{
    into = wire.ToInt64();
}

void Convert(const Value& wire, std::string& into)
{
    into = wire.ToText();
}

void Convert(const Value& wire, Vec2i& into)
{
    into = Corvane::Logic::SerializeInt::Byte2Vector(wire.BytesView());
}

void Convert(const Value& wire, std::optional<PositionInt>& into)
{
    into = PositionInt::Parse(wire);
}

void Convert(const Value& wire, std::vector<Vec2i>& into)
{
    into = Corvane::Logic::SerializeInt::Bytes2Vectors(wire);
}

void Convert(const Value& wire, std::vector<int32_t>& into)
{
    into = DefineBase::ConvertToIntArray(wire);
}

void Convert(const Value& wire, std::vector<std::string>& into)
{
    // The target may already hold ids, which would otherwise stay in front of the new ones.
    into.clear();
    for (const Value& id : wire.Items())
        into.push_back(id.ToText());
}

void Convert(const Value& wire, std::shared_ptr<const BaseData>& into)
{
    // Nil becomes a null pointer; any other value gets a new object, so holders of the former one
    // keep it unchanged.
    into = wire.IsNil() ? nullptr : std::make_shared<BaseData>(BaseData::Get(wire));
}

int64_t LocalTime(int64_t serverMilliseconds)
{
    // Only real times are shifted: 0 and -1 come back as 0 and -1, so tests for "greater than 0"
    // still work afterwards.
    return serverMilliseconds > 0 ? Corvane::Client::FixMillisecond(serverMilliseconds) : serverMilliseconds;
}

}
