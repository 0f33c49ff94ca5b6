#pragma once

#include "game/objects/space/GamePlugin.h"
#include "game/records/SingleService.h"

namespace Qel {

// Brings in the offline player's profile. The design tables must be loaded.
class SinglePlugin final : public GamePlugin
{
public:
    ServiceList GetRequireService() const override { return {SingleService::single()}; }
};

}
