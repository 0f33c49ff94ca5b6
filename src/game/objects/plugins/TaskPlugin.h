#pragma once

#include "game/objects/plugins/PagePlugin.h"

namespace Qel {

// Shows the room's tasks and their progress on the page.
class TaskPlugin : public PagePlugin
{
public:
    ServiceList GetRequireService() const override;
    void OnProcessRoom(const Value& data) override;

private:
    void ShowTasks(const Value& payload);
    void UpdateTask(int32_t id, int32_t total);
};

}
