/*
 * Runs the page's side of the exchange between logic and node tree. Update is the frame step: it
 * pushes requested refreshes into the tree, then runs the one-time actions, then the repeated
 * ones. Requests made in between only set a flag or join a list. Nodes get the page's reports in
 * BindNode and call back through them, until the page's lifetime ends.
 */
#include "framework/ui/BasePage.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "framework/core/LogTools.h"
#include "framework/ui/NodeHelper.h"

#include <algorithm>
#include <stdexcept>

namespace Qel {

BasePage::BasePage() : time(static_cast<float>(Clock::GameTime())), reports(std::make_shared<NodeReports>())
{
    // A key registered again replaces its earlier refresh.
    reports->registerRefresh = life.Guard([this](const std::string& key, std::function<void()> refresh) {
        refreshActions[key] = std::move(refresh);
    });
}

BasePage::~BasePage()
{
    // The body runs before the members are destroyed, so the guarded handlers end while the maps
    // they write to still exist.
    life.End();
}

void BasePage::RefuseDuplicate(const std::string& key)
{
    throw std::logic_error("duplicate key: " + key);
}

void BasePage::LogUnheard(const std::string& key)
{
    ::Log::Error("The handlers of \"{0}\" take other arguments than its control reports", key);
}

// Nodes share the reports they were bound with, so what they hold is never edited.
NodeReports& BasePage::EditReports()
{
    // The page itself accounts for one use. Before anyone else keeps the reports they are edited
    // in place; with a second holder the page goes on with a copy, and that holder keeps the old
    // handlers.
    if (reports.use_count() > 1)
        reports = std::make_shared<NodeReports>(*reports);
    return *reports;
}

void BasePage::RegisterRootPage(std::shared_ptr<NodePage> page, Json data)
{
    // Runs before the state is replaced, so anything OnInit writes there is lost to the data.
    page->OnInit();
    rootPage = std::move(page);
    state = std::move(data);
}

void BasePage::RegisterComponent(std::shared_ptr<NodeComponent> component, Json data)
{
    component->OnInit();
    const std::string key = component->GetKey();
    state.Set(key, std::move(data));
    if (std::ranges::find(components, key, &decltype(components)::value_type::first) != components.end())
        RefuseDuplicate(key);
    components.emplace_back(key, std::move(component));
}

void BasePage::BindNode(NodeHelper* node)
{
    LogTools::Process("BindNode");
    Root = node;
    // The tree gets its reports at once, but its data only in the next Update, since RefreshUI
    // just sets a flag.
    node->OnReports(reports);
    RefreshUI();
}

void BasePage::Round(const std::string& key, std::function<void()> action)
{
    if (std::ranges::find(roundActions, key, &decltype(roundActions)::value_type::first) !=
        roundActions.end())
        RefuseDuplicate(key);
    // Kept in a vector, so the actions run in the order they were added.
    roundActions.emplace_back(key, std::move(action));
}

void BasePage::CancelRound(const std::string& key)
{
    std::erase_if(roundActions, [&](const auto& round) { return round.first == key; });
}

void BasePage::StartTask(const std::string& key, std::function<void()> done)
{
    taskKey = key;
    taskDone = std::move(done);
}

void BasePage::StopTask(const std::string& key)
{
    // The key outlives its task, so the empty function is what tells that the task was already
    // stopped.
    if (key != taskKey || !taskDone)
        return;
    // Taken out before the call, so that it may start a new task without having it cleared
    // afterwards.
    const auto done = std::exchange(taskDone, nullptr);
    done();
}

void BasePage::OnLog(LogHandler handler)
{
    // Tested before EditReports, so a refused handler doesn't cause a copy of the reports.
    if (!reports->log)
        EditReports().log = std::move(handler);
}

void BasePage::Log(const std::string& type, const std::string& category, const std::string& value) const
{
    if (reports->log)
        reports->log(type, category, value);
}

void BasePage::OnError(std::function<void(const std::string&)> handler)
{
    if (!errorHandler)
        errorHandler = std::move(handler);
}

void BasePage::Error(const std::string& text) const
{
    if (errorHandler)
        errorHandler(text);
}

// The walk goes by index because a refresh may lengthen the list, which would invalidate
// iterators. Each action is copied before it runs, as it may register its own key again and so
// replace the stored one. Keys without an action are skipped.
void BasePage::PushState()
{
    if (std::exchange(needRefresh, false))
    {
        // Both flag and keys are reset before the bind, so requests made during SetData survive
        // until the next frame.
        refreshKeys.clear();
        if (NodeHelper* root = Root.Get())
            RunGuarded("page refresh", [&] { root->SetData(state); });
        return;
    }
    // A refresh may ask for another one, which is then served in the same walk.
    for (size_t i = 0; i < refreshKeys.size(); i++)
        if (const auto found = refreshActions.find(refreshKeys[i]); found != refreshActions.end())
            RunGuarded("page refresh", [refresh = found->second] { refresh(); });
    refreshKeys.clear();
}

void BasePage::Update()
{
    // Set first, so that everything run in this frame sees the same new time.
    time = static_cast<float>(Clock::GameTime());
    PushState();
    // The list is emptied before the walk, so an action that calls Sync again is served in the
    // next frame instead of lengthening this one.
    for (const auto& action : std::exchange(syncActions, {}))
        RunGuarded("page action", action);
    // A copy: an action may cancel itself, or start or cancel another.
    if (!roundActions.empty())
        for (const auto& [key, action] : std::vector(roundActions))
            if (std::ranges::find(roundActions, key, &decltype(roundActions)::value_type::first) !=
                roundActions.end())
                RunGuarded("page round", action);
}

void BasePage::Destroy()
{
    // The components live on: the page's handlers point to them.
    for (auto& component : std::exchange(components, {}))
    {
        RunGuarded("page component", [&] { component.second->OnDestroy(); });
        destroyed.push_back(std::move(component.second));
    }
    // Told last, when every registered component has had its OnDestroy.
    if (rootPage)
        RunGuarded("page", [&] { rootPage->OnDestroy(); });
}

}
