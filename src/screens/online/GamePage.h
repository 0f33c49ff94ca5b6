#pragma once

#include "engine/base/Lifetime.h"
#include "framework/ui/BasePage.h"

namespace project::core::Component {
class CommonComponent;
}

// The page of a game in a room or of a local one: its loading, its start, its clock and a reward for an ad.
// The game itself has no scene "Game"; whoever makes one sends the page the system's messages.
class GamePage final : public Qel::NodePage
{
public:
    explicit GamePage(Qel::BasePage& page);
    static void RegisterRefData();

    void OnInit() override;
    Json InitState() override { return state; }
    void InitComponents() override;
    void OnDestroy() override { life.End(); }

    // The message whose reward "video" claims.
    int32_t messageId = 0;

private:
    void OnStart();
    void OnReady();
    void PlayStart(bool afterIntroduction);
    void ClaimReward();
    void OnRoomNotice(const Value& notice);

    Qel::BasePage& page;
    const Json state;
    project::core::Component::CommonComponent* common = nullptr;
    Lifetime life;
};
