#pragma once

#include "framework/ui/BasePage.h"
#include "screens/PanelMessages.h"

class BattleEntry;
class CharacterPanel;
class HubPanel;

namespace project::core::Component {
class ActivityComponent;
class ChatComponent;
class CommonComponent;
class FriendComponent;
class GuideComponent;
class TeamComponent;
}

namespace game::Component {
class ModalComponent;
}

// The page of the hub. It owns the state and starts the hub's data; each area of the screen is a HubPanel.
// Its views are the template "Pages/Main".
class MainPage final : public Qel::NodePage
{
public:
    using Message = MainPageMessage;

    explicit MainPage(Qel::BasePage& page);
    ~MainPage() override;
    static void RegisterRefData();

    void OnInit() override;
    Json InitState() override;
    void InitComponents() override;
    void OnDestroy() override;

    // Closes the profile and the pages of the online edition.
    void Close();

    Qel::BasePage& Page;
    // Owned by the page controller. Null during OnInit.
    project::core::Component::CommonComponent* Common = nullptr;
    project::core::Component::ActivityComponent* Activity = nullptr;
    game::Component::ModalComponent* Modal = nullptr;
    project::core::Component::ChatComponent* Chat = nullptr;
    project::core::Component::GuideComponent* Guide = nullptr;
    project::core::Component::TeamComponent* Team = nullptr;
    project::core::Component::FriendComponent* Friend = nullptr;
    BattleEntry* Battles = nullptr;

private:
    template <class Panel>
    Panel& AddPanel();
    void OnGameConnect();
    void OnGameReconnect();
    void AskServer();

    std::vector<std::unique_ptr<HubPanel>> panels;
    CharacterPanel* characters = nullptr;
};
