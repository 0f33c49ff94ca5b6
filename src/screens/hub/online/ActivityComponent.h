#pragma once

#include "engine/base/json/JsonArray.h"
#include "screens/PagePanel.h"
#include "screens/PanelRequests.h"

namespace project::core::Component {

class CommonComponent;

// The raffle, the daily sign-in and the supplies of the hub, under "activity". It also passes the server's
// notices on to the banner.
class ActivityComponent final : public PagePanel
{
public:
    struct Event
    {
        static const Event& Ids();

        Qel::NewId ShowReceive; // JSON array: what was won or claimed
    };
    // Where an advertisement is shown.
    struct AdPlane
    {
        static constexpr int32_t Raffle = 1, Reward = 2, Activity = 3;
    };
    static constexpr const char* DEFAULT_RAFFLE = "raffle";

    ActivityComponent(Qel::BasePage& page, CommonComponent& common);
    static void RegisterRefData();
    void OnInit() override;
    // As HubPanel has it.
    void OnUserRefresh();
    void OnUserUpdate();

    void OpenRaffle();
    void OpenCheck();
    void RefreshReward();

private:
    // Whether the answer opens the view. Without it, one that is closed stays so.
    using Opens = std::function<bool()>;

    void FollowDay();
    void BindRaffle();
    void LoadRaffle(const std::string& key, const Opens& opens = {});
    // Tells the player to wait while a draw is under way.
    bool IsRaffleFree() const;
    void Draw(const std::string& key, bool isFree);
    void Spin(const JsonArray& prizes);
    void OnLanded(const Json& prize);
    // Meanwhile neither the purse nor the news tells what has been won.
    void SetRaffling(bool value);

    void BindCheck();
    void LoadCheck(const Opens& opens = {});

    void BindSupply();
    void LoadSupply(const Opens& opens = {});
    void TakeSupply(bool withAd);

    CommonComponent& common;
    PanelRequests requests{page, life};
    bool raffling = false; // from the click on a draw until the wheel has landed
    std::vector<JsonArray> heldNotices;
    int32_t raffleTime = 0; // when its data came
};

}
