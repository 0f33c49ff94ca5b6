#pragma once

#include "engine/base/Lifetime.h"
#include "framework/ui/BasePage.h"
#include "game/records/schema/Schema.h"
#include "screens/hub/BattleEntry.h"

namespace project::core::Component {
class CommonComponent;
}

// What the pages of the online battles share: the link to the map's script, the player's orders and the way
// out. However such a page ends, it gives up the script and the map, so that the next battle starts clean.
class OnlineBattlePage : public Qel::NodePage
{
public:
    explicit OnlineBattlePage(Qel::BasePage& page) : page(page) {}

    void OnInit() override;
    Json InitState() override { return state; }
    void InitComponents() override;
    void OnDestroy() override;

    void Success() { Set("successShow", true); }
    void Fail() { Set("failShow", true); }

protected:
    static void RegisterSharedRefData();

    // After each attempt to connect the script, successful or not.
    virtual void OnScriptConnect() {}
    // The battlefield is ready for the first time.
    virtual void OnGameConnect();

    // Whoever gives up hears of no result: he is on his way out.
    void HearEnd(const project::core::Schema& fields, std::function<void(const Json& record)> handler);
    // Writes a member of the state and refreshes the page.
    void Set(std::string_view name, Json value);
    // The hub tells the news.
    void LeaveMap(BattleEntry::News news = BattleEntry::News::None);

    Qel::BasePage& page;
    const Json state = Json::Object();
    project::core::Component::CommonComponent* common = nullptr;
    Lifetime life;
    bool hasEnded = false; // the result has come

private:
    void BindOrders();
    void InitData();
    void OnScriptRefused();
    void GiveUp();
    void ReleaseMap();

    bool isGivingUp = false;
    bool hasLeft = false;
};
