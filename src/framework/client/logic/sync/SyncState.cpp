#include "framework/client/logic/sync/SyncState.h"

#include "engine/base/Log.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/streams/Packed.h"

namespace Qel::Corvane::Logic {

namespace {

// A record that fails is logged, and the next one goes on.
template <class Handler>
void EachSyncRecord(const Value& batch, Handler& handler, void (Handler::*handle)(const Value&))
{
    for (const Value& record : batch.Items())
        RunGuarded("sync record", [&] { (handler.*handle)(record); });
}

}

SyncState& SyncState::Get()
{
    static SyncState& state = *new SyncState;
    return state;
}

PlayerPtr SyncState::LocalPlayer() const
{
    return localPlayer ? localPlayer : AuthConnect::Player();
}

// As a packet it leaves after the records of the same frame, so a destruction follows the object's last
// record.
void SyncState::Send(SyncEvent event, ValueArray body)
{
    StreamWriter packet(UINT8_MAX);
    for (Value& value : body)
        packet.SendNext(std::move(value));
    if (online)
        proxy->SendObject(uint8_t(event), packet);
}

void SyncState::SendQueue(ValueArray records)
{
    if (online)
        proxy->SendObject(uint8_t(SyncEvent::Queue), std::move(records));
}

void SyncState::Apply(const NetworkEsse& esse, ApplyType at, Value want)
{
    if (objects.IsRegistered(esse))
        Send(SyncEvent::Apply, {esse.Id(), ToStream(at), std::move(want)});
}

void SyncState::DropObjects()
{
    objects.DestroyAllWhenLeave();
    tick.Reset();
}

void SyncState::OnLinked(bool success)
{
    if (success)
        Send(SyncEvent::Setting, {ToStream(SettingType::Gap)});
    if (const auto action = std::exchange(OnSyncAction, {}))
        action(success);
}

void SyncState::OnConnect(bool success)
{
    OnLinked(success);
    NetworkListener::OnConnect(success);
}

void SyncState::OnReconnecting()
{
    if (online)
    {
        ConnectManager::SetFrameStatus(false);
        DropObjects();
    }
    NetworkListener::OnReconnecting();
}

void SyncState::OnReconnect(bool success)
{
    // Also before the first area: nothing else would start the ticks again.
    if (success && online)
    {
        ConnectManager::SetFrameStatus(true);
        // Of what the cut has ended. A new server may soon give the same ids to new objects.
        objects.SendDestroys();
        // The server may have forgotten this client. Not in OnSessionBegin, as a room gives no token. A
        // server that remembers gives all objects when it is asked for the gap, so that comes second.
        if (area && syncListener)
            area();
    }
    OnLinked(success);
    NetworkListener::OnReconnect(success);
}

void SyncState::OnDisconnect()
{
    const auto action = std::exchange(OnSyncAction, {});
    if (online)
        SyncService::Leave(true);
    if (action)
        action(false);
    NetworkListener::OnDisconnect();
}

bool SyncState::OnAcceptAsync(uint8_t event, Network::MessageReader&)
{
    // The confirmation has a body, but of no meaning: it need not be an array.
    if (SyncEvent(event) != SyncEvent::Switch)
        return false;
    proxy->Deliver([this, event] { OnAcceptSync(event, {}); });
    return true;
}

void SyncState::OnAcceptSync(uint8_t event, const Value& data)
{
    static constexpr std::string_view names[] = {"Switch",    "Setting", "Instance", "Destroy", "Queue",
                                                 "Broadcast", "Apply",   "Assign",   "Time"};
    if (event >= std::size(names))
        return ::Log::Error("AreaEvent is error:{0}", event);
    ::Log::Info("Accept: {0}", names[event]);
    switch (SyncEvent(event))
    {
    case SyncEvent::Switch:
        if (syncListener)
            syncListener->OnSwitchArea();
        return;
    case SyncEvent::Setting:
        if (FromStream<SettingType>(data.At(0)) == SettingType::Gap)
            gap = data.At(1).ToInt32();
        return;
    case SyncEvent::Instance:
        return EachSyncRecord(data, objects, &SyncObjects::OnInstance);
    case SyncEvent::Destroy:
        return EachSyncRecord(data, objects, &SyncObjects::OnDestroy);
    case SyncEvent::Queue:
        return EachSyncRecord(data, tick, &SyncTick::OnRecord);
    case SyncEvent::Broadcast:
        return OnBroadcast(data);
    case SyncEvent::Apply:
        return objects.OnApply(data);
    case SyncEvent::Assign:
        return objects.OnAssign(data);
    case SyncEvent::Time:
        return OnTime(data);
    }
}

void SyncState::OnBroadcast(const Value& record)
{
    ::Log::Info("Broadcast:{0}", record.At(0).MaskedText());
    StreamReader reader(Packed::Read(record.At(2)));
    if (broadcastListener)
        broadcastListener->OnBroadcast(SyncService::GetPlayer(record.At(3).ToText()), record.At(1).ToByte(),
                                       FromStream<Vec3f>(record.At(0)), reader);
}

void SyncState::OnTime(const Value& record)
{
    const auto type = FromStream<TimeType>(record.At(0));
    if (!timeListener || (type != TimeType::Process && type != TimeType::Move))
        return;
    const Value& parameters = record.At(2);
    const int32_t start = parameters.At(0).ToInt32();
    const int32_t end = parameters.At(1).ToInt32();
    StreamReader reader(Packed::Read(parameters.At(2)));
    if (type == TimeType::Process)
        return timeListener->OnTimeProcess(start, end, reader);
    std::vector<Vec3f> positions;
    for (const Value& location : parameters.At(3).Items())
        positions.push_back(FromStream<Vec3f>(location));
    const Vec3f middle = parameters.Size() > 5 ? FromStream<Vec3f>(parameters.At(5)) : Vec3f();
    timeListener->OnTimeMove(start, end, reader, positions, parameters.At(4).ToInt32(), middle);
}

}
