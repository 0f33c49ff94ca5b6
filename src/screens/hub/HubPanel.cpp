#include "screens/hub/HubPanel.h"

#include "framework/startup/Project.h"
#include "screens/dialogs/CommonComponent.h"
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

void HubPanel::OnOnlineClick(const std::string& eventKey, std::function<void()> handler)
{
    page.OnClick(eventKey, [this, handler = std::move(handler)] {
        if (Qel::Project::Single())
            Common().Toast("体验版暂不支持");
        else
            handler();
    });
}
