#pragma once

#include "engine/base/calls/HandlerSet.h"
#include "framework/core/messages/SystemValue.h"
#include "framework/ui/NodePage.h"
#include "framework/ui/NodeReports.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Qel {

class NodeHelper;

// Handlers of one message or event id, one for each kind of payload.
using EasyAction = PayloadHandlers<>;

// Handlers of one event key: the same forms as the nodes' reports, without the key.
struct UIAction
{
    using Object = Ref<::SceneObject>;

    HandlerSet<void(), void(std::string), void(std::string, std::string), void(Object), void(int32_t),
               void(std::string, int32_t), void(Json)>
        clicks;
    HandlerSet<void(std::string), void(float), void(bool), void(int32_t), void(Json), void(JsonArray),
               void(int32_t, std::string), void(int32_t, float), void(int32_t, bool), void(int32_t, int32_t),
               void(int32_t, Json), void(int32_t, JsonArray)>
        changes;
    std::unordered_map<UIEvent, HandlerSet<void(), void(std::string), void(int32_t)>> events;
};

// The controller of one scene's interface. It holds the page state, one document that the widgets show, and
// is the hub between screen and program: logic edits the state and asks for a refresh, and the next frame
// pushes it into the node tree; nodes report clicks, changes and events by key. Main thread only.
//
// All forms of handlers that a page uses are registered in its OnInit, before BindNode: the tree never
// reports in a form whose first handler came later.
class BasePage
{
public:
    BasePage();
    ~BasePage();

    // Calls OnInit and makes the data the page state. Components registered before lose their entry.
    void RegisterRootPage(std::shared_ptr<NodePage> page, Json data);
    // Calls OnInit and stores the data in the page state under the component's key.
    void RegisterComponent(std::shared_ptr<NodeComponent> component, Json data);
    void BindNode(NodeHelper* node);

    // A later handler of the same form for the same key replaces the earlier one.
    template <class F>
    void OnClick(const std::string& key, F handler)
    {
        SignatureOf<F>::template Apply<ClickForm, F>::Open(*this);
        GetAction(key).clicks.Set(std::move(handler));
    }
    template <class F>
    void OnChange(const std::string& key, F handler)
    {
        SignatureOf<F>::template Apply<ChangeForm, F>::Open(*this);
        GetAction(key).changes.Set(std::move(handler));
    }
    // A second handler of the same key, event and form is an error.
    template <class F>
    void OnEvent(const std::string& key, UIEvent event, F handler)
    {
        SignatureOf<F>::template Apply<EventForm, F>::Add(*this, key, event, std::move(handler));
    }
    UIAction& GetAction(const std::string& key) { return actions[key]; }

    // Reports as a node would make them.
    template <class... Args>
    void Click(const std::string& key, Args... arguments)
    {
        reports->clicks.Call(std::string(key), std::move(arguments)...);
    }
    template <class... Args>
    void Change(const std::string& key, Args... arguments)
    {
        reports->changes.Call(std::string(key), std::move(arguments)...);
    }
    template <class... Args>
    void Event(const std::string& key, UIEvent event, Args... arguments)
    {
        reports->events.Call(std::string(key), event, std::move(arguments)...);
    }

    // How many clicks there were. What takes long can tell by it whether the player has turned elsewhere.
    int64_t ClickCount() const { return clickCount; }

    // Messages go from the program to the page, events from the page to the program. Only the handler of the
    // payload's exact kind is called; there is no conversion.
    void Send(SystemValue message, const Payload& payload = {}) { messages[message].Deliver(payload); }
    void Trigger(SystemValue event, const Payload& payload = {}) { events[event].Deliver(payload); }
    template <class F>
    void Receive(SystemValue message, F handler)
    {
        messages[message].Set(std::move(handler));
    }
    // Replaces the whole record with all its handlers.
    void Receive(SystemValue message, EasyAction handlers) { messages[message] = std::move(handlers); }
    template <class F>
    void On(SystemValue event, F handler)
    {
        events[event].Set(std::move(handler));
    }
    // Whether the id was ever used, with or without a handler.
    bool IsReceive(SystemValue message) const { return messages.contains(message); }
    bool IsOn(SystemValue event) const { return events.contains(event); }

    // The whole state is bound again in the next frame; asked-for subtrees then need no refresh of their own.
    void RefreshUI() { needRefresh = true; }
    void RefreshChildUI(const std::string& key) { refreshKeys.push_back(key); }
    void RefreshChildUI(const NodeComponent& component) { RefreshChildUI(component.GetKey()); }

    // Runs once, in the next frame.
    void Sync(std::function<void()> action) { syncActions.push_back(std::move(action)); }
    // Runs in every frame until cancelled. A key that is taken is an error.
    void Round(const std::string& key, std::function<void()> action);
    void CancelRound(const std::string& key);
    // The single pending task; an earlier one is forgotten without being run.
    void StartTask(const std::string& key, std::function<void()> done);
    void StopTask(const std::string& key);

    using LogHandler = std::function<void(const std::string&, const std::string&, const std::string&)>;
    // The first handler stays.
    void OnLog(LogHandler handler);
    void Log(const std::string& type, const std::string& category, const std::string& value) const;
    void OnError(std::function<void(const std::string&)> handler);
    void Error(const std::string& text) const;

    // Alive as long as the page, for those who keep a pointer to it.
    Handle GetHandle() const { return life.GetHandle(); }

    // The step of each frame, and the end with the scene.
    void Update();
    void Destroy();

    Json param = Json::Object(); // what the scene was entered with
    std::string PrevScene;
    Json state = Json::Object();
    float time; // engine time of the last update, or of the beginning, in seconds

    Ref<NodeHelper> Root;

private:
    // A control whose handlers all take something else would be dead without a word.
    template <class Handlers, class... Args>
    static void Deliver(const std::string& key, const Handlers& handlers, Args... arguments)
    {
        if (!handlers.Call(std::move(arguments)...) && !handlers.IsEmpty())
            LogUnheard(key);
    }
    static void LogUnheard(const std::string& key);

    // Each form of report gets its way from the tree to the record of the key when it is first used. Nodes
    // that outlive the page report to nobody.
    template <class F, class R, class... Args>
    struct ClickForm
    {
        static void Open(BasePage& page)
        {
            page.EditReports().clicks.Set(
                page.life.Guard([&page](std::string key, std::decay_t<Args>... arguments) {
                    page.clickCount++;
                    Deliver(key, page.GetAction(key).clicks, std::move(arguments)...);
                }));
        }
    };
    template <class F, class R, class... Args>
    struct ChangeForm
    {
        static void Open(BasePage& page)
        {
            page.EditReports().changes.Set(
                page.life.Guard([&page](std::string key, std::decay_t<Args>... arguments) {
                    Deliver(key, page.GetAction(key).changes, std::move(arguments)...);
                }));
        }
    };
    template <class F, class R, class... Args>
    struct EventForm
    {
        static void Add(BasePage& page, const std::string& key, UIEvent event, F handler)
        {
            page.EditReports().events.Set(
                page.life.Guard([&page](std::string k, UIEvent e, std::decay_t<Args>... arguments) {
                    auto& handlers = page.GetAction(k).events;
                    if (const auto found = handlers.find(e); found != handlers.end())
                        Deliver(k, found->second, std::move(arguments)...);
                }));
            auto& handlers = page.GetAction(key).events[event];
            if (handlers.template Has<std::decay_t<Args>...>())
                RefuseDuplicate(key + " " + std::string(NameOf(event)));
            handlers.Set(std::move(handler));
        }
    };
    [[noreturn]] static void RefuseDuplicate(const std::string& key);

    NodeReports& EditReports();
    void PushState();

    std::unordered_map<std::string, UIAction> actions;
    std::unordered_map<SystemValue, EasyAction> messages;
    std::unordered_map<SystemValue, EasyAction> events;
    std::shared_ptr<NodeReports> reports;
    int64_t clickCount = 0;

    std::shared_ptr<NodePage> rootPage;
    std::vector<std::pair<std::string, std::shared_ptr<NodeComponent>>> components;
    std::vector<std::shared_ptr<NodeComponent>> destroyed;

    bool needRefresh = false;
    std::vector<std::string> refreshKeys;
    std::unordered_map<std::string, std::function<void()>> refreshActions;
    std::vector<std::function<void()>> syncActions;
    std::vector<std::pair<std::string, std::function<void()>>> roundActions;
    std::string taskKey;
    std::function<void()> taskDone;
    std::function<void(const std::string&)> errorHandler;
    Lifetime life;
};

}
