#pragma once

#include "game/records/schema/Schema.h"

// Rankings of players and legions.
namespace project::core::Corvane {

struct LeaderboardInfo
{
    static const Schema& fields();
};

// A place in this period and in the last.
struct RankInfo
{
    static const Schema& fields();
};

// The places of the player and the legion. A "rank" is "-" when there is none.
struct RankSelf
{
    static const Schema& fields();
};

struct RankUser
{
    static const Schema& fields();
};

struct RankLegion
{
    static const Schema& fields();
};

}
