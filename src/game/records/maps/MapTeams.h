#pragma once

#include "game/records/schema/Schema.h"

// Teams that enter a map together.
namespace project::core::Corvane {

// A team that looks for members.
struct TeamRecruit
{
    static const Schema& fields();
};

// A unit that is taken along.
struct PlayerUnitMap
{
    static const Schema& fields();
};

// What the game knows of a member.
struct UserTeamData
{
    static const Schema& fields();
};

struct TeamData
{
    static const Schema& fields();
};

}
