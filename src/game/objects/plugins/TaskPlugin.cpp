/*
 * Translates task entries from the room into JSON messages for the page. A TaskKey entry brings
 * the whole list and also registers the data to be watched with AttrService; a TaskProcessKey
 * entry brings one task's new total.
 */
#include "game/objects/plugins/TaskPlugin.h"

#include "engine/base/Log.h"
#include "framework/attributes/AttrService.h"
#include "framework/core/messages/EventService.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/ui/BasePage.h"
#include "game/objects/services/DataService.h"
#include "game/objects/space/InfoKey.h"

namespace Qel {

GamePlugin::ServiceList TaskPlugin::GetRequireService() const
{
    return {EventService::single(), DataService::single()};
}

void TaskPlugin::OnProcessRoom(const Value& data)
{
    ForEachProcessEntry(data, [this](InfoKey code, const Value& payload) {
        if (code == InfoKey::TaskKey && !payload.IsNil())
            ShowTasks(payload);
        else if (code == InfoKey::TaskProcessKey && !payload.IsNil())
            UpdateTask(payload.At(0).ToInt32(), payload.At(1).ToInt32());
    });
}

void TaskPlugin::ShowTasks(const Value& payload)
{
    const JsonArray ids;
    for (const Value& id : payload.At(0).Items())
    {
        Log::Info("task id:{0}", id.ToInt32());
        ids.Append(id.ToInt32());
    }
    // The ids go out as one message, even when the list is empty.
    Page().Send(SystemMessage::Ids().ShowTask, Json(ids));
    // Slot 1 lists data indexes, not tasks, and its length need not match that of slot 0.
    for (const Value& dataIndex : payload.At(1).Items())
        Services::AttrService::single()->AddProcessData(dataIndex.ToUInt16());
}

void TaskPlugin::UpdateTask(int32_t id, int32_t total)
{
    // Task 7 with a total of 3 is sent as an object with id 7 and total 3.
    const Json task = Json::Object();
    task.Set("id", id);
    task.Set("total", total);
    Log::Info("task process:id:{0}, process:{1}", id, total);
    Page().Send(SystemMessage::Ids().UpdateTask, task);
}

}
