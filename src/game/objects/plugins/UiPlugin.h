#pragma once

#include "game/objects/plugins/PagePlugin.h"

namespace Qel {

// Forwards the room's messages for the interface to the page.
class UiPlugin : public PagePlugin
{
public:
    ServiceList GetRequireService() const override;
    void OnProcessRoom(const Value& data) override;
};

}
