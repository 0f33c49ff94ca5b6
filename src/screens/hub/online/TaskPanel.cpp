/*
 * Keeps the list of tasks and its badge, and handles claiming a reward or going to where a task is
 * done. The server's signals of a change, a claim and the server being ready all lead to OpenTask,
 * which loads the tasks anew and stores them as Arrange orders them. Row numbers in the clicks
 * refer to that arranged list.
 */
#include "screens/hub/online/TaskPanel.h"

#include "game/records/requests/InfoConnect.h"

#include <algorithm>

namespace InfoConnect = game::Corvane::InfoConnect;

namespace {

std::vector<Json> ShownTasks(const JsonArray& tasks)
{
    std::vector<Json> shown;
    for (size_t i = 0; i < tasks.Count(); i++)
        if (tasks[i]["status"].ToBool())
            shown.push_back(tasks[i]);
    return shown;
}

bool IsTaskComplete(const Json& task)
{
    return task["complete"].ToBool();
}

}

void TaskPanel::OnInit()
{
    // Nothing is loaded here, because the list is already kept current.
    OnOnlineClick("showTaskPage", [this] { Set("taskPage", true); });
    BindClose("showTaskPage", "taskPage");
    for (const char* key : {"switchTaskTab", "joinTask"})
        page.OnClick(key, [](const std::string&) {});
    page.OnClick("receiveTask", [this](int32_t row) { Receive(row); });
    page.OnClick("goTask", [this](int32_t row) { GoTo(row); });
    page.OnClick("showTaskInfo", [this](const std::string& id) {
        InfoConnect::GetLegionTaskDetail(id,
                                         requests.Read<Json>([this](const Json& task) { ShowDetail(task); }));
    });
    page.OnEvent("showTaskInfo", Qel::UIEvent::Close, [this] { ShowDetail(Json::Object()); });
    page.OnClick("taskHandle", [this] { IsTaskComplete(State()["taskList"][0]) ? Receive(0) : GoTo(0); });
    // The handler is registered outside the page, so the guard ties it to the life of this panel.
    InfoConnect::OnTaskChange(life.Guard([this](const Json& /*progress*/) { OpenTask(); }));
}

void TaskPanel::OpenTask(std::function<void()> cb)
{
    const auto show = [this, cb = std::move(cb)](const JsonArray& tasks) {
        Set("taskList", Arrange(tasks));
        if (cb)
            cb();
        // The badge counts finished tasks before the groups are cut down to one, so it can be
        // higher than the number of finished tasks on the page.
        SetBadge("task-new", int32_t(std::ranges::count_if(ShownTasks(tasks), IsTaskComplete)));
    };
    requests.Insist<JsonArray>("tasks", InfoConnect::GetNewTask, show);
}

JsonArray TaskPanel::Arrange(const JsonArray& tasks)
{
    std::vector<Json> shown = ShownTasks(tasks);
    // A finished task with a sort of 30 counts as -70 and comes before an unfinished one with 5.
    // This holds as long as the sorts lie less than 100 apart. Equal ones keep the server's order.
    std::ranges::stable_sort(shown, {}, [](const Json& task) {
        return task["sort"].ToInt64() - (IsTaskComplete(task) ? 100 : 0);
    });
    const Json arranged = Json::Array();
    std::set<std::string> groups;
    for (const Json& task : shown)
        if (const std::string key = task["key"].ToText(); groups.insert(key.substr(0, key.find('#'))).second)
            arranged.Append(task);
    return JsonArray(arranged);
}

void TaskPanel::Receive(int32_t row)
{
    const std::string id = State()["taskList"][row]["id"].ToText();
    const auto reload = [this](bool isReceived) {
        // The list is loaded again after a refusal too, since what the player saw may have been
        // out of date.
        if (!isReceived)
            requests.ShowError("refused");
        OpenTask();
    };
    if (const auto reply = id.empty() ? std::nullopt : requests.Once<bool>(id, reload))
        InfoConnect::ReceiveTask(id, *reply);
}

void TaskPanel::GoTo(int32_t row)
{
    const Json task = State()["taskList"][row];
    // A task with a key closes the page at once. One with just a mapKey asks for its places first,
    // and the page stays open if there are none.
    if (!task["key"].ToText().empty())
        Set("taskPage", false);
    else if (const std::string mapKey = task["mapKey"].ToText(); !mapKey.empty())
        InfoConnect::MapList(mapKey, requests.Read<JsonArray>([this](const JsonArray& places) {
            if (places.Count() > 0)
                Set("taskPage", false);
        }));
}

void TaskPanel::ShowDetail(const Json& detail) const
{
    State().Set("taskInfo", detail);
    page.RefreshChildUI("refreshSub");
}
