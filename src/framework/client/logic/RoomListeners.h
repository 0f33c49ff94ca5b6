#pragma once

#include "framework/client/logic/GamePlayer.h"
#include "framework/client/logic/streams/StreamReader.h"

#include <functional>
#include <span>

// What the game implements to hear of rooms and of replicated objects. One object is several of these at
// once. All calls come on the main thread. A listener is held by Ref, so it must be Referable.
namespace Qel::Corvane::Logic {

class InitSyncListener;
class NetworkEsse;

class GameRoomListener
{
public:
    virtual ~GameRoomListener() = default;

    // False when this client comes back into a room.
    virtual void OnEnterRoom(bool /*first*/) {}
    virtual void OnPlayerJoin(const PlayerPtr& /*player*/) {} // the profile is loaded
    virtual void OnPlayerLeave(const PlayerPtr& /*player*/) {}
    virtual void OnPlayerRejoin(const PlayerPtr& /*player*/) {}
    virtual void OnFailConnect() {}
    virtual void OnProcessRoom(const Value& /*data*/) {}
};

class GameBeforeListener : public virtual GameRoomListener
{
};

class GameReadyListener : public virtual GameRoomListener
{
public:
    virtual void OnReady() {}
    virtual void OnReadyPlayer(const PlayerPtr& /*player*/) {}
    virtual void OnReadyAll() {}
};

class SyncListener
{
public:
    using Created = std::function<void(InitSyncListener* listener)>;

    virtual ~SyncListener() = default;

    virtual void OnSwitchArea() {}
    // Makes the game's side of a networked object and gives it to the callback.
    virtual void OnInstance(int32_t /*index*/, uint8_t /*relation*/, const PlayerPtr& /*player*/,
                            Vec3f /*position*/, bool /*isLocal*/, NetworkEsse* /*master*/,
                            const Created& /*created*/)
    {
    }
    virtual void OnDestroy(NetworkEsse* /*instance*/, const PlayerPtr& /*player*/) {}
};

class GameListener : public virtual SyncListener, public virtual GameRoomListener
{
public:
    virtual void OnInitGame() {}
    virtual void OnStart() {}
    virtual void OnFinish(const Value& /*result*/) {}
};

class BroadcastListener
{
public:
    virtual ~BroadcastListener() = default;

    virtual void OnBroadcast(const PlayerPtr& /*player*/, uint8_t /*code*/, Vec3f /*position*/,
                             StreamReader& /*reader*/)
    {
    }
};

class TimeListener
{
public:
    virtual ~TimeListener() = default;

    virtual void OnTimeMove(int32_t /*startTime*/, int32_t /*endTime*/, StreamReader& /*reader*/,
                            std::span<const Vec3f> /*positions*/, int32_t /*index*/, Vec3f /*middlePosition*/)
    {
    }
    virtual void OnTimeProcess(int32_t /*startTime*/, int32_t /*endTime*/, StreamReader& /*reader*/) {}
};

}
