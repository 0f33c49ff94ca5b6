#pragma once

#include "engine/base/Lifetime.h"
#include "engine/base/json/JsonArray.h"
#include "framework/ui/BasePage.h"
#include "screens/PanelRequests.h"

class MainPage;

namespace project::core::Component {
class CommonComponent;
}

// One area of the hub, such as the maps or the store. Unlike a PagePanel it has no state of its own: it edits
// the page's, whose keys are listed in MainPageKeys.cpp. A new panel is one line in MainPage's constructor.
//
// It lives as long as the page, so handlers that the page keeps may capture `this`. A reply goes through
// life.Guard, or is made by `requests`.
class HubPanel
{
public:
    explicit HubPanel(MainPage& hub);
    virtual ~HubPanel() = default;

    // Registers the handlers. The state and the page's components do not exist yet.
    virtual void OnInit() = 0;
    // Online only: sends the panel's first requests. Runs on entering the hub, and again after each cut.
    virtual void OnServerReady() {}
    // The player's record was fetched again: on entering the hub, after each cut, and when a deed got no
    // answer. The server may have done it, so an open view of his goods asks for them again.
    virtual void OnUserRefresh() {}
    // His record has changed: an open view shows what he has now, and what he can afford.
    virtual void OnUserUpdate() {}
    void OnDestroy() { life.End(); }

protected:
    const Json& State() const { return page.state; }
    project::core::Component::CommonComponent& Common() const;
    // Writes members of the state and refreshes the page.
    void Set(std::string_view name, Json value);
    void Set(std::initializer_list<Json::Member> members);
    // The event Close of the key lowers the flag.
    void BindClose(const std::string& eventKey, const std::string& flag);
    // A click that the offline edition answers with a toast instead.
    void OnOnlineClick(const std::string& eventKey, std::function<void()> handler);
    // Also to 0, which the guide's own SetBadge ignores.
    void SetBadge(const std::string& key, int32_t count) const;
    // Fetches the next page of a list, unless there is no list or it is loading or complete.
    void LoadPage(const Json& list, std::function<void(const project::core::Reply<JsonArray>&)> ask,
                  const PanelRequests::Connect& connect = game::Corvane::InfoConnect::Instance());
    // The place of the row with that "id", or -1.
    static int32_t FindRow(const Json& rows, const std::string& id);

    MainPage& hub;
    Qel::BasePage& page;
    Lifetime life;
    PanelRequests requests{page, life};
};
