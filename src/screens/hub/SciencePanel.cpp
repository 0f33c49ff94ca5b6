#include "screens/hub/SciencePanel.h"

#include "game/records/requests/InfoConnect.h"
#include "screens/dialogs/CommonComponent.h"

namespace InfoConnect = game::Corvane::InfoConnect;

void SciencePanel::OnInit()
{
    page.OnClick("showSciencePage", [this] { OpenScience(); });
    BindClose("showSciencePage", "sciencePage");
    page.OnClick("showScienceDetail", [this](const std::string& key) { OpenScienceDetail(key); });
    page.OnEvent("showScienceDetail", Qel::UIEvent::Close, [this] { Set("scienceDetail", Json::Object()); });
    page.OnClick("promoteScience", [this] { Promote(); });
}

void SciencePanel::OnUserRefresh()
{
    if (State()["sciencePage"].ToBool())
        OpenScience();
}

void SciencePanel::OpenScience(std::function<void()> cb)
{
    InfoConnect::ScienceAll(life.Guard([this, cb = std::move(cb)](const Json& tree) {
        Set({{"allScienceInfo", tree}, {"sciencePage", true}});
        // What the player can afford may have changed since the detail was opened.
        if (const Json open = tree[State()["scienceDetail"]["key"].ToText()]; open.IsObject())
            Set("scienceDetail", open);
        if (cb)
            cb();
    }));
}

void SciencePanel::OpenScienceDetail(const std::string& key)
{
    InfoConnect::Science(key, life.Guard([this](const Json& science) { Set("scienceDetail", science); }));
}

// The new level does not come with the reply, but as a pushed change of the player.
void SciencePanel::Promote()
{
    const auto reply = requests.Once<bool>("science", [this](bool isRaised) {
        if (!isRaised)
            Common().Error("升级失败");
    });
    if (reply)
        InfoConnect::ScienceUp(State()["scienceDetail"]["id"].ToInt(), *reply);
}
