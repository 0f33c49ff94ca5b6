#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/base/json/JsonArray.h"
#include "screens/PagePanel.h"
#include "screens/PanelRequests.h"

namespace project::core::Component {
class CommonComponent;
}

namespace game::Component {

// The pop-ups that pages share, under "modal": the cards of items, players and legions, rewards, the new
// level, and the choice of units and builds. A request that fails leaves its pop-up as it was. The views of
// rewards, notes and the new level are the template "Pages/Modal".
class ModalComponent final : public PagePanel
{
public:
    struct Message
    {
        static const Message& Ids();

        Qel::NewId ShowEquip;   // JSON object: a row of equipment
        Qel::NewId ShowProp;    // JSON object: a row of props
        Qel::NewId CreateBuild; // JSON array: what can be built
        Qel::NewId ShowBase;    // JSON object
        Qel::NewId ShowReceive; // JSON array: rewards
        Qel::NewId ShowUser;    // string: user id
        Qel::NewId ShowLegion;  // string: legion id
    };
    using UnitsCallback = std::function<void(const std::vector<std::string>& ids)>;

    ModalComponent(Qel::BasePage& page, project::core::Component::CommonComponent& common);
    static void RegisterRefData();
    void OnInit() override;

    // The callback runs on Confirm only.
    void SelectUnit(UnitsCallback callback);
    void ShowUser(const std::string& userId);
    void ShowLegion(const std::string& legionId);
    void ShowReceive(const JsonArray& list);
    void CreateBuild(const JsonArray& list);
    // Closes the cards of players and legions, and the panels of friends, invitations and chat.
    void Close();

private:
    // ModalComponent.cpp
    void BindCards();
    void BindPanels();
    void CloseChat();
    void BindRewards();
    void ShowDataInfo(const std::string& type, const std::string& id);
    // An answer that is still under way is dropped.
    void CloseCard(const std::string& card);
    // Who has become a friend while his card is open can be written to there.
    void FollowFriends();
    // Closes the card and returns the reply that fills it. Empty while that is on its way.
    std::optional<project::core::Reply<Json>> AwaitCard(const std::string& card, const std::string& id);

    // ModalItems.cpp
    void BindItems();
    void AskToSellEquip(int32_t id);
    void AskToStrengthenEquip(int32_t id);
    // The reply to a request that uses up the open item. Empty while another one is unanswered.
    std::optional<project::core::Reply<JsonArray>> AwaitRewards(const std::string& detail,
                                                                Qel::SystemValue reload);

    // ModalChoices.cpp
    void BindUnits();
    void BindBuilds();
    void ToggleUnit(int32_t index);
    std::vector<std::string> SelectedUnits() const;
    void CloseUnits();
    void ResetPlacing();

    project::core::Component::CommonComponent& common;
    PanelRequests requests{page, life};
    UnitsCallback selectUnitCb;
    std::unordered_map<std::string, std::string> awaitedCards; // the id of each
    Connection newFriends;
};

}
