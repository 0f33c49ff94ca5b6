/*
 * Gives the hub's panels their common tools: writes to the page's state that also refresh it,
 * clicks barred offline, badges and paged lists. A panel borrows the hub and its page. It looks up
 * Common and Guide through the hub at each use, since both are null until the page has made its
 * components.
 */
#include "screens/hub/HubPanel.h"

#include "framework/startup/Project.h"
#include "game/records/common/PageRecords.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/dialogs/GuideComponent.h"
#include "screens/hub/MainPage.h"

HubPanel::HubPanel(MainPage& hub) : hub(hub), page(hub.Page)
{
}

project::core::Component::CommonComponent& HubPanel::Common() const
{
    return *hub.Common;
}

void HubPanel::Set(std::string_view name, Json value)
{
    State().Set(name, std::move(value));
    page.RefreshUI();
}

void HubPanel::Set(std::initializer_list<Json::Member> members)
{
    for (const auto& [name, value] : members)
        Set(name, value);
}

void HubPanel::BindClose(const std::string& eventKey, const std::string& flag)
{
    page.OnEvent(eventKey, Qel::UIEvent::Close, [this, flag] { Set(flag, false); });
}

// The edition is checked when the click comes, not here. So a panel may call this in OnInit,
// before Common exists.
void HubPanel::OnOnlineClick(const std::string& eventKey, std::function<void()> handler)
{
    page.OnClick(eventKey, [this, handler = std::move(handler)] {
        if (Qel::Project::Single())
            Common().Toast("体验版暂不支持");
        else
            handler();
    });
}

void HubPanel::SetBadge(const std::string& key, int32_t count) const
{
    if (count == 0)
        hub.Guide->ClearBadge(key);
    else
        hub.Guide->SetBadge(key, count);
}

void HubPanel::LoadPage(const Json& list, std::function<void(const project::core::Reply<JsonArray>&)> ask,
                        const PanelRequests::Connect& connect)
{
    using project::core::Corvane::ListInfo;
    if (!list.IsObject() || list["loading"].ToBool() || list["end"].ToBool())
        return;
    ListInfo::Load(list);
    page.RefreshUI();
    const auto add = [this, list](const JsonArray& rows) {
        ListInfo::Add(list, rows);
        page.RefreshUI();
    };
    requests.Insist<JsonArray>("page", std::move(ask), add, connect);
}

// Gives the first match if an id occurs twice. With the ids "a", "b", "b", a search for "b"
// returns 1; an empty list returns -1.
int32_t HubPanel::FindRow(const Json& rows, const std::string& id)
{
    for (size_t i = 0; i < rows.Count(); i++)
        if (rows[i]["id"].ToText() == id)
            return int32_t(i);
    return -1;
}
