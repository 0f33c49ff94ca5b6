/*
 * Entry points for the game, which pass their work to the one SyncState and its registry, ticks
 * and connection. Register comes first, as it sets the proxy that the online calls use. Join then
 * chooses the players and whether to work online, StartInit binds the listeners, and SwitchArea
 * enters an area. The request for the area is kept, so that it can be repeated after a reconnect;
 * Leave drops it.
 */
#include "framework/client/logic/sync/SyncService.h"

#include "engine/tree/entities/EntitySystems.h"
#include "framework/client/logic/streams/Packed.h"
#include "framework/client/logic/sync/SyncState.h"
#include "framework/client/network/Lumbrel.h"

#include <cmath>

namespace Qel::Corvane::Logic {

namespace {

Value SyncLocation(Vec3f position)
{
    return PositionSerializeFormatter().Serialize(position);
}

// The order matters: the last tick needs the objects, which are gone after the drop.
void FlushAndDropArea(SyncState& state)
{
    state.tick.UpdateAll(true);
    state.DropObjects();
}

// The request is stored before it runs, because OnReconnect calls the stored one again. It is held
// back only when online with a proxy that runs but is not connected; in the other cases it goes
// out now.
void EnterArea(SyncState& state, std::function<void()> request)
{
    FlushAndDropArea(state);
    state.area = std::move(request);
    // While the line is being won back, the request waits for it.
    if (!state.online || state.proxy->IsConnected() || !state.proxy->IsRuning())
        state.area();
}

}

void SyncService::Register(Network::Lumbrel& center, uint8_t no)
{
    SyncState& state = SyncState::Get();
    state.proxy = &center.Register(no, state);
    ConnectManager::RegisterFrame(state.tick);
}

Network::NetworkListener& SyncService::Listener()
{
    return SyncState::Get();
}

// Needs the proxy, so Register must have run.
void SyncService::RefreshToken(std::string token)
{
    SyncState::Get().proxy->Auth(std::move(token));
}

void SyncService::Join(PlayerFactory& factory, bool o, std::function<void(bool)> action)
{
    SyncState& state = SyncState::Get();
    const bool isOnline = o && !ConnectManager::IsOffline();
    // While an area is set, a further join keeps the players, the online state and the ticks as
    // they are. It only joins the proxy again if it is online.
    if (!state.area)
    {
        state.localPlayer = factory.GetLocalPlayer();
        state.players = &factory;
        state.online = isOnline;
        state.tick.Start();
        ConnectManager::SetFrameStatus(true);
    }
    if (isOnline)
    {
        // Stored before the proxy joins, so that the answer finds it: OnLinked takes it out and
        // calls it once. Offline there is no answer to wait for, and the action runs before Join
        // returns.
        state.OnSyncAction = std::move(action);
        state.proxy->Join();
    }
    else if (action)
        action(true);
}

void SyncService::StartInit(SyncListener* syncListener)
{
    SyncState& state = SyncState::Get();
    if (syncListener)
        state.syncListener = syncListener;
    // The cast gives null if the listener lacks this interface, and the one bound earlier then
    // stays. The same holds for the time listener.
    if (auto* listener = dynamic_cast<BroadcastListener*>(syncListener))
        state.broadcastListener = listener;
    if (auto* listener = dynamic_cast<TimeListener*>(syncListener))
        state.timeListener = listener;
    state.objects.ForgetSentInfo();
}

void SyncService::SwitchArea(const std::string& areaId, SyncMode syncMode, int32_t vision)
{
    SyncState& state = SyncState::Get();
    ValueArray request = {areaId, ToStream(syncMode)};
    // Without a positive vision the request has two values instead of three.
    if (vision > 0)
        request.push_back(vision);
    // The lambda owns the request and Send gets a copy, so it can run again unchanged after a
    // reconnect.
    EnterArea(state, [&state, request = std::move(request)] { state.Send(SyncEvent::Switch, request); });
}

void SyncService::SwitchArea(std::span<const uint8_t> areaConfig)
{
    SyncState& state = SyncState::Get();
    // The bytes are copied, as the span may be gone when the request is repeated. They go to the
    // proxy as they are, not as a packet of values, so the online check of SyncState::Send has to
    // be made here.
    EnterArea(state, [&state, config = std::string(areaConfig.begin(), areaConfig.end())] {
        if (state.online)
            state.proxy->Send(uint8_t(SyncEvent::Switch), config);
    });
}

void SyncService::Leave(bool force)
{
    SyncState& state = SyncState::Get();
    ConnectManager::SetFrameStatus(false);
    FlushAndDropArea(state);
    // Without a stored area a reconnect enters none, and the next Join sets up players and ticks
    // afresh.
    state.area = {};
    if (!force)
        return;
    // Comes after the flush, because Send drops everything once online is false.
    state.online = false;
    // A join that still waits is dropped without a call. OnDisconnect therefore takes the action
    // out before it leaves, and calls it itself.
    state.OnSyncAction = {};
    if (state.proxy)
        state.proxy->Leave();
}

void SyncService::SetEntityManager(EntityWorld* world)
{
    // The default world is asked for each time, since it may be replaced.
    SyncState::Get().otherWorld = world == EntitySystems::World() ? nullptr : world;
}

EntityWorld* SyncService::EntityManager()
{
    EntityWorld* other = SyncState::Get().otherWorld;
    return other ? other : EntitySystems::World();
}

int32_t SyncService::DelayTime()
{
    return ConnectManager::frameInterval;
}

EssePtr SyncService::Get(uint32_t hash)
{
    return SyncState::Get().objects.Get(hash);
}

EssePtr SyncService::Find(const SceneObject* sceneObject)
{
    return SyncState::Get().objects.Find(sceneObject);
}

PlayerPtr SyncService::GetPlayer(const std::string& userId)
{
    const SyncState& state = SyncState::Get();
    // The own player is compared first, so the own id is found even before a factory is set.
    if (PlayerPtr local = state.LocalPlayer(); *local == userId)
        return local;
    return state.players && !userId.empty() ? state.players->GetPlayer(userId) : nullptr;
}

void SyncService::Instance(int32_t index, uint8_t relation, Vec3f position, NetworkEsse* master)
{
    Instance(index, relation, position, false, master);
}

void SyncService::InstanceSelf(int32_t index, uint8_t relation, Vec3f position)
{
    Instance(index, relation, position, true, nullptr);
}

void SyncService::Instance(int32_t index, uint8_t relation, Vec3f position, bool isOwner, NetworkEsse* master)
{
    SyncState& state = SyncState::Get();
    if (!state.syncListener)
        return;
    // The master is kept as an id, not as a pointer, since the listener may call back after the
    // master is gone.
    const SyncObjects::Request request = {index, relation, position, isOwner, master ? master->Id() : 0};
    state.syncListener->OnInstance(
        index, relation, state.LocalPlayer(), position, true, master,
        [&state, request](InitSyncListener* listener) { state.objects.Instantiate(request, listener); });
}

void SyncService::Destroy(NetworkEsse& esse)
{
    // The shared pointer keeps the object alive while its registry entry is erased. The object
    // must already be held by one.
    SyncState::Get().objects.RemoveInstantiated(esse.shared_from_this(), false);
}

void SyncService::Bind(NetworkEsse& esse)
{
    // Held weakly, so the binding does not keep a destroyed object alive.
    SyncState::Get().bindEsse = esse.weak_from_this();
    SyncState::Get().Send(SyncEvent::Setting, {ToStream(SettingType::Bind), esse.Id()});
}

void SyncService::Broadcast(Vec3f position, uint8_t code, ValueArray data)
{
    // The receiver reads these three slots in the same order and finds the sender's user id in a
    // fourth.
    SyncState::Get().Send(SyncEvent::Broadcast,
                          {SyncLocation(position), code, Packed::Write(std::move(data))});
}

void SyncService::TimeProcess(Vec3f position, int32_t startTime, int32_t endTime, ValueArray payload)
{
    // The times and the payload form an array of their own in slot 2, where OnTime looks for them.
    SyncState::Get().Send(SyncEvent::Time,
                          {ToStream(TimeType::Process), SyncLocation(position),
                           ValueArray{startTime, endTime, Packed::Write(std::move(payload))}});
}

void SyncService::TimeMove(Vec3f position, int32_t startTime, int32_t endTime, ValueArray payload,
                           std::span<const Vec3f> positions)
{
    ValueArray locations;
    for (const Vec3f point : positions)
        locations.push_back(SyncLocation(point));
    // Same layout as TimeProcess, with the locations as fourth value and a number as fifth. OnTime
    // reads both for Move only.
    SyncState::Get().Send(SyncEvent::Time, {ToStream(TimeType::Move), SyncLocation(position),
                                            ValueArray{startTime, endTime, Packed::Write(std::move(payload)),
                                                       std::move(locations), 0}});
}

Value SyncService::BlockPosition(const NetworkEsse& esse)
{
    const auto gap = float(SyncState::Get().gap);
    if (gap <= 0)
        return {};
    // Rounds down to a multiple of the gap and drops the height. With a gap of 10, x 23 gives 20
    // and z -4 gives -10. Cutting off the fraction instead would give 0 for -4 and merge the
    // blocks on both sides of zero.
    return SyncLocation(
        {std::floor(esse.position.x / gap) * gap, 0, std::floor(esse.position.z / gap) * gap});
}

}
