#pragma once

#include "game/objects/space/GamePlugin.h"

namespace Qel {

// Creates the terrain that the room names.
class MapPlugin : public GamePlugin
{
public:
    ServiceList GetRequireService() const override;
    void OnProcessRoom(const Value& data) override;
};

}
