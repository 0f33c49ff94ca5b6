#include "engine/base/files/Resources.h"
#include "engine/base/values/MessagePack.h"
#include "engine/tree/Frame.h"
#include "framework/client/logic/map/ChessBatch.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/mapdata/fields/FieldsDefine.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Unit.h"
#include "game/session/feed/StrategyRender.h"

#include <benchmark/benchmark.h>

// 10,000 notices of a battle, from their bytes to the calls of the scene's output, beside reading the same
// bytes to Value. Each of 500 units is created, takes ten steps, strikes four times, is hit four times and
// dies.
namespace {

using namespace Qel::MapData::Strategy;
using Qel::Corvane::Logic::SerializeInt::Vector2Byte;

constexpr int32_t units = 500, noticesPerUnit = 20, noticesPerFrame = 20, everyLevel = 0xffff;

Value Message(uint8_t event, Value content, ValueArray params)
{
    return ValueArray{everyLevel, event, std::move(content), std::move(params), false};
}

Value Change(Value props, Value message)
{
    // Seven slots: the changed fields come first and the message last. A notice that has only one
    // of the two passes an empty value for the other.
    return ValueArray{std::move(props), nullptr, nullptr, nullptr, nullptr, nullptr, std::move(message)};
}

Value Packed(const Value& record)
{
    return Value::Bytes(MessagePack::Write(record));
}

Value Properties(const std::string& id, Vec2i cell)
{
    Unit unit;
    unit.IdProp.Id = id;
    unit.MapProp.Key = "spear";
    unit.AbilityProp.DirectIds = {2};
    unit.BattleProp.Health = 20;
    Value props;
    // The values carry no names: their place in ChessProp tells which field they belong to, so
    // even "healths", which gets an empty value, must take up its slot.
    for (const Qel::MapData::FieldDefine* field : DefineType::UnitField().ChessProp)
        props.Append(field->Prop == "direction" ? Vector2Byte(cell)
                     : field->Prop == "healths" ? Value()
                                                : unit.GetField(field->Prop));
    return props;
}

// The code and the record of a unit's notice with that number.
std::pair<uint8_t, Value> Notice(int32_t unit, int32_t number)
{
    const std::string id = "unit-" + std::to_string(unit);
    // Units start in rows of 25 and walk along x: unit 30 begins at {5, 1}, is at {8, 1} after
    // step 3 and stays at {15, 1} from step 10 on.
    const auto cell = [&](int32_t step) { return Vec2i{unit % 25 + std::min(step, 10), unit / 25}; };
    const Value at = Vector2Byte(cell(number));
    const uint8_t kind = DefineType::UnitByte, health = DefineType::UnitField().Find("health")->ChessIndex;
    if (number == 0)
        return {4, ValueArray{kind, id,
                              ValueArray{everyLevel, at, Properties(id, {1, 0}), nullptr, nullptr, nullptr,
                                         nullptr, nullptr}}};
    if (number <= 10)
        return {1, ValueArray{everyLevel, kind, id, Change({}, Message(1, {}, {number})), at,
                              Vector2Byte(cell(number - 1))}};
    if (number == noticesPerUnit - 1)
        return {3, ValueArray{everyLevel, kind, id, at, Message(22, {}, {})}};
    if (number % 2)
        return {0, ValueArray{kind, id,
                              Message(4, Packed(ValueArray{at, 2, nullptr, ValueArray(1, at), 2}), {})}};
    // The even numbers 12, 14, 16 and 18 bring the health to 8, 6, 4 and 2, so it stays above zero
    // until the death at 19.
    return {2,
            ValueArray{everyLevel, kind, id, Change(ValueArray(1, ValueArray{health, 20 - number}), {}), at}};
}

struct Battle
{
    Battle()
    {
        Frame::Start();
        Resources::Open(*Pack::Open(BUILD_FOLDER "/packaged/resources.pack"));
        DefineManager::single().LoadResourcesInAsset();
        Value envelopes;
        for (int32_t i = 0; i < units * noticesPerUnit; i++)
        {
            // All units get one notice before any gets its next: i = 1,234 is notice 2 of unit
            // 234.
            const auto [code, record] = Notice(i % units, i / units);
            envelopes.Append(ValueArray{code, Packed(record), 1'800'000'000'000 + i});
            // Only full frames are kept. 10,000 notices make 500 frames of 20; with a size that
            // does not divide the total, the last notices would be left out.
            if (envelopes.Size() == noticesPerFrame)
                frames.push_back(MessagePack::Write(std::exchange(envelopes, {})));
        }
    }
    ~Battle()
    {
        Frame::Finish();
        Resources::CloseAll();
    }

    std::vector<std::string> frames;
};

struct CountingOutput : Referable, MapDataOutput
{
    void CreateUnit(const std::shared_ptr<Unit>&) override { calls++; }
    void UpdateUnit(const std::shared_ptr<Unit>&, const Qel::MapData::UpdateResult&) override { calls++; }
    void MessageUnit(const std::shared_ptr<Unit>&, const EventMessage&) override { calls++; }
    void DestroyUnit(const std::shared_ptr<Unit>&) override { calls++; }

    // A unit has 20 notices, and 11 of them count twice, which makes 31 calls a unit and 15,500 an
    // iteration.
    int64_t calls = 0;
};

Value Decode(std::string_view bytes)
{
    return *MessagePack::Read(bytes);
}

void Own(benchmark::State& state)
{
    const Battle battle;
    // The feed is given this address, so the output is declared before it and destroyed after it.
    CountingOutput output;
    StrategyRender feed(StrategyRender::defaultGap, nullptr);
    feed.CurrentQueue().BindOutput(&output);
    feed.BindBlock({24, 24});
    feed.OnSwitchLevel(1);
    for (auto _ : state)
        for (const std::string& frame : battle.frames)
        {
            Qel::Corvane::Logic::ChessBatch(frame, Decode).Raise(feed);
            feed.Update(25);
        }
    // Each step and each death is two calls.
    if (output.calls != state.iterations() * units * (noticesPerUnit + 11))
        state.SkipWithError("the scene has missed notices");
}

void Reference(benchmark::State& state)
{
    const Battle battle;
    for (auto _ : state)
        for (const std::string& frame : battle.frames)
        {
            const Value envelopes = Decode(frame);
            for (const Value& envelope : envelopes.Items())
            {
                // The record lies packed inside its envelope and needs a second decoding. The
                // content of a strike is packed once more and stays as bytes here.
                const std::span<const uint8_t> bytes = envelope.At(1).BytesView();
                benchmark::DoNotOptimize(Decode({reinterpret_cast<const char*>(bytes.data()), bytes.size()}));
            }
        }
}

BENCHMARK(Own)->Name("Notices/own");
BENCHMARK(Reference)->Name("Notices/values");

}
