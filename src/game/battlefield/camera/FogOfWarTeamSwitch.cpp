/*
 * Routes one volume among several teams: the setters end in SetTeam, which hands a team's id to
 * the volume and keeps what Open has to return to. Null entries are skipped.
 */
#include "game/battlefield/camera/FogOfWarTeamSwitch.h"

const FieldTable& FogOfWarTeamSwitch::Fields()
{
    static const FieldTable table =
        FieldTable::Of<FogOfWarTeamSwitch>("FogOfWarTeamSwitch")
            .Add("volume", &FogOfWarTeamSwitch::volume, "What shades the screen")
            .Add("teams", &FogOfWarTeamSwitch::teams, "Those whose window moves with the map's centre")
            .Add("showTeam", &FogOfWarTeamSwitch::showTeam, "Shown in show mode")
            .Add("defaultTeam", &FogOfWarTeamSwitch::defaultTeam, "The player's")
            .Add("emptyTeam", &FogOfWarTeamSwitch::emptyTeam, "Shown while the fog is closed");
    return table;
}

void FogOfWarTeamSwitch::SetTeam(FogOfWarTeam* t)
{
    if (!t)
        return;
    // The empty team is not remembered, or Open after Close would show it again instead of the
    // team that was on screen before.
    if (t != emptyTeam.Get())
        currentTeam = t;
    if (volume)
        volume->team = t->team;
}

void FogOfWarTeamSwitch::OpenView(bool b)
{
    if (emptyTeam)
        emptyTeam->openView = b;
}

void FogOfWarTeamSwitch::SetOffset(Vec2f p)
{
    for (const Ref<FogOfWarTeam>& team : teams)
        if (team)
            team->SetOffset(p);
}
