#pragma once

#include "framework/client/logic/sync/SyncObjects.h"
#include "framework/client/logic/sync/SyncService.h"
#include "framework/client/logic/sync/SyncTick.h"
#include "framework/client/network/LumbrelProxy.h"
#include "framework/client/network/NetworkListener.h"

namespace Qel::Corvane::Logic {

enum class SyncEvent : uint8_t
{
    Switch,
    Setting,
    Instance,
    Destroy,
    Queue,
    Broadcast,
    Apply,
    Assign,
    Time
};

enum class SettingType : uint8_t
{
    Bind = 1,
    Data,
    Gap,
    Location,
    Bucket
};

enum class TimeType : uint8_t
{
    Trigger,
    Process,
    Move
};

// The service behind SyncService. The network thread only decodes its events; they are handled on the main
// thread, in the order of their arrival.
class SyncState final : public Network::NetworkListener, public Network::ServiceListener
{
public:
    // Never destroyed: the network thread may still hand over work.
    static SyncState& Get();

    bool OnAcceptAsync(uint8_t event, Network::MessageReader& message) override;
    void OnAcceptSync(uint8_t event, const Value& data) override;

    // Offline all three do nothing.
    void Send(SyncEvent event, ValueArray body);
    void SendQueue(ValueArray records);
    void Apply(const NetworkEsse& esse, ApplyType at, Value want);

    void DropObjects();
    bool IsRunning() const { return proxy && proxy->IsRuning(); }
    PlayerPtr LocalPlayer() const;
    std::string LocalId() const { return LocalPlayer()->UserId(); }
    bool IsLocal(const PlayerPtr& player) const { return player && *player == *LocalPlayer(); }

    Network::LumbrelProxy* proxy = nullptr;
    SyncObjects objects{*this};
    SyncTick tick{*this};
    Ref<SyncListener> syncListener;
    Ref<BroadcastListener> broadcastListener;
    Ref<TimeListener> timeListener;

    PlayerFactory* players = nullptr;
    PlayerPtr localPlayer;
    std::weak_ptr<NetworkEsse> bindEsse;
    EntityWorld* otherWorld = nullptr; // none stands for the default world
    std::function<void(bool)> OnSyncAction;
    bool online = false;
    // Sends the request for the area that this client is in. Empty outside one.
    std::function<void()> area;
    int32_t gap = 0;

private:
    void OnConnect(bool success) override;
    void OnReconnecting() override;
    void OnReconnect(bool success) override;
    void OnDisconnect() override;

    void OnLinked(bool success);
    void OnBroadcast(const Value& record);
    void OnTime(const Value& record);
};

}
