#pragma once

#include "screens/PagePanel.h"

namespace project::core::Component {

class CommonComponent;

// The wait for an online match: it enters the lobby, shows how many were found, and calls back once the room
// is complete. In a team the captain asks, and the members follow.
class RoomComponent final : public PagePanel
{
public:
    RoomComponent(Qel::BasePage& page, CommonComponent& common);
    static void RegisterRefData();

    void OnInit() override;
    // Waits for at most so many seconds. The callback gets the number of players in the room.
    void Join(int32_t wanted, const std::string& map, int32_t seconds, std::function<void(int32_t)> callback);
    void SetTeamPeople(int32_t number) { startPeople = number; }
    void ShowWait(int32_t found);
    void CancelWait() { Set("waitShow", false); }

private:
    void HearLobby();
    void HearRoom();
    void LobbyLeft(const std::string& logged);
    void Cancel(std::string_view toast);
    // Returns whether the room is full then.
    bool Seat(const Json& player);
    void Complete() const;

    CommonComponent& common;
    int32_t people = 1;
    int32_t startPeople = 1;
    int32_t waitTime = 0;
    bool online = false; // it needs players from outside the team
    bool waiting = false;
    std::function<void(int32_t)> joinCb;
};

}
