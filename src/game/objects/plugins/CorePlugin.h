#pragma once

#include "game/objects/space/GamePlugin.h"

#include <deque>

namespace Qel {

// Stores the room's target definitions and has the objects made that the server asks for, one a frame.
class CorePlugin : public GamePlugin
{
public:
    void OnInit(BaseGameSpace& space) override;
    ServiceList GetRequireService() const override;
    void OnProcessRoom(const Value& data) override;
    void OnFinish(const Value& result) override;
    void OnUpdate() override { LateTick(); }
    void LateTick();

private:
    std::deque<Value> makeQueue;
};

}
