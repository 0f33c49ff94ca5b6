#pragma once

#include "engine/base/calls/Signal.h"
#include "screens/PagePanel.h"

#include <unordered_map>

class Value;

namespace project::core::Component {

// The frame of the offline battle, under "handle": build menu, skills, cards, ranking and the feed of gains.
// It turns what the battle input and its own widgets report into orders for the local match, which refuses
// those that cannot be paid and those for a build that the player has lost meanwhile.
class HandleComponent final : public PagePanel
{
public:
    explicit HandleComponent(Qel::BasePage& page);
    static void RegisterRefData();
    void OnInit() override;

    // When the match has begun.
    void InitData();

private:
    // HandleOrders.cpp
    void BindTroops();
    void BindMenu();
    void BindSkills();
    void OpenMenu(const Json& build);
    void CloseMenu();
    void FollowTroops();
    void MenuAction(const std::string& action);
    void LoadSkills();
    void ExecuteDirect(uint8_t dataType, const Value& param);
    void RefreshCoolTime();

    // HandleComponent.cpp
    void BindPanels();
    void KeepClock();
    void OnPlayerChange(const Json& self);
    void OnGain(const Json& gain);
    void OfferCards();
    void TakeCard(int32_t index);
    void ListCards();
    void ShowCards(const Json& cards);
    void ShowRanking(const Json& rows);

    // The cell of the build whose menu was opened.
    std::string buildKey;
    // The drag of troops is over a build, and has made its sound.
    bool attack = false;
    int32_t currentDirect = 0;
    // For levels whose card is not chosen yet.
    int32_t cardsOwed = 0;
    // When the cool-down of each direct ends, in Unix seconds.
    std::unordered_map<int32_t, int32_t> coolTimeMap;
    Connection clock;
};

}
