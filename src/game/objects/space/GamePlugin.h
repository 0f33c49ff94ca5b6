#pragma once

#include "framework/client/logic/RoomListeners.h"
#include "framework/core/interfaces/GameServices.h"

#include <memory>
#include <vector>

namespace Qel {

class BaseGameSpace;

// A listener of everything that happens in a room.
class RoomEventListener : public virtual Corvane::Logic::GameListener,
                          public virtual Corvane::Logic::GameReadyListener,
                          public virtual Corvane::Logic::BroadcastListener,
                          public virtual Corvane::Logic::TimeListener
{
};

// One concern of a scene's game logic. Its game space owns it, ticks it and hands it every room event.
class GamePlugin : public Referable, public RoomEventListener
{
public:
    using ServiceList = std::vector<std::shared_ptr<GameService>>;

    // Runs before the required services are registered.
    virtual void OnInit(BaseGameSpace& /*space*/) {}
    virtual void OnDestroy() {}
    using RoomEventListener::OnDestroy;
    virtual ServiceList GetRequireService() const { return {}; }
    // Late in each frame, before the services.
    virtual void OnUpdate() {}
};

}
