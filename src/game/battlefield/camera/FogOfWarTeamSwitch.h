#pragma once

#include "engine/view/fog/FogOfWar.h"

// Chooses whose fog the screen shows, and moves the teams' fog windows with the map's centre.
class FogOfWarTeamSwitch : public Component
{
public:
    static const FieldTable& Fields();

    Ref<FogOfWarVolume> volume;
    std::vector<Ref<FogOfWarTeam>> teams;
    Ref<FogOfWarTeam> showTeam;
    Ref<FogOfWarTeam> defaultTeam;
    Ref<FogOfWarTeam> emptyTeam;

    void SetTeam(FogOfWarTeam* t);
    void SetShow() { SetTeam(showTeam.Get()); }
    void SetDefault() { SetTeam(defaultTeam.Get()); }
    void Close() { SetTeam(emptyTeam.Get()); }
    // Returns to the team that was shown before Close.
    void Open() { SetTeam(currentTeam ? currentTeam.Get() : defaultTeam.Get()); }
    void OpenView(bool b);
    void SetOffset(Vec2f p);

private:
    Ref<FogOfWarTeam> currentTeam;
};
