/*
 * Gives the match its clock, period checks, change sets and ready-made event messages, plus the
 * input through which objects learn who the local player is. The functions keep no state apart
 * from that one input object, which units hold by pointer.
 */
#include "game/match/MatchTools.h"

#include "engine/base/Clock.h"
#include "game/mapdata/wire/TimeTools.h"
#include "game/match/TestService.h"
#include "game/rules/payloads/MessageEvent.h"

namespace Qel::MatchTools {

using Corvane::Logic::EventMessage;
using MapData::Strategy::StrategyObject;

namespace {

class LocalPlayerInput final : public MapData::Strategy::MapDataInput
{
public:
    using Account = MapData::Strategy::Account;
    using Legion = MapData::Strategy::Legion;

    int32_t GetAccountId() const override { return TestService::localId; }
    int32_t GetIdentity() const override { return TestService::localId; }
    int32_t GetLegionId() const override { return 0; }
    int32_t GetGroup() const override { return 0; }
    void GetAccountSimple(int32_t id, std::function<void(std::shared_ptr<Account>)> callback) override
    {
        // The account is looked up at the time of the call, and the callback runs before this
        // returns.
        callback(TestService::single()->FindAccount(id));
    }
    void GetLegionSimple(int32_t, std::function<void(std::shared_ptr<Legion>)> callback) override
    {
        callback(nullptr);
    }
};

}

float Now()
{
    return float(Clock::GameTime());
}

bool IsDue(float last, int32_t period)
{
    // The division drops the rest: 2500 waits for more than 2 seconds, and 999 becomes 0, so it is
    // due once game time has moved at all.
    return period >= 1 && Now() - last > float(period / 1000);
}

MapData::UpdateResult Changing(const StrategyObject& object, std::initializer_list<std::string_view> fields)
{
    MapData::UpdateResult changes;
    for (const std::string_view field : fields)
        changes.AddField(field, object.GetField(field));
    return changes;
}

EventMessage Event(uint8_t event)
{
    EventMessage message;
    message.Event = event;
    message.Time = MapData::TimeTools::CurrentMill();
    return message;
}

EventMessage MoveEvent()
{
    EventMessage message = Event(MapData::Strategy::MessageEvent::Move);
    message.Params = ValueArray{0};
    return message;
}

std::optional<int32_t> TransmitDirect(const StrategyObject& object, int32_t triggers)
{
    const auto& transmit = object.MapProp.Transmit;
    // One shared bit is enough, so a transmit may release on several triggers.
    if (!transmit || (transmit->TriggerAction & triggers) == 0)
        return {};
    return transmit->Params.At(1).ToInt32();
}

MapData::Strategy::MapDataInput& LocalInput()
{
    // Built on the first call and kept until the program exits, so a pointer to it stays good
    // across matches.
    static LocalPlayerInput input;
    return input;
}

}
