#pragma once

#include "game/objects/plugins/PagePlugin.h"

namespace Qel {

// Asks the page for the five tables of definitions, and takes in what the room says about sides and data.
class DataPlugin : public PagePlugin
{
public:
    void OnInit(BaseGameSpace& gameSpace) override;
    ServiceList GetRequireService() const override;
    void OnUpdate() override;
    void OnProcessRoom(const Value& data) override;

private:
    int32_t all = 0;     // requests
    int32_t current = 0; // answers
};

}
