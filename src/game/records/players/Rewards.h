#pragma once

#include "game/records/schema/Schema.h"

// What grants the player something: achievements, mail, activities, supply and advertisements.
namespace project::core::Corvane {

struct Reward
{
    static const Schema& fields();
};

struct UserAchievementInfo
{
    static const Schema& fields();
};

struct AchievementInfo
{
    static const Schema& fields();
};

struct UserMessage
{
    static const Schema& fields();
};

struct LegionMessage
{
    static const Schema& fields();
};

// A draw: its cost and its prizes.
struct ActivityInfo
{
    static const Schema& fields();
};

struct UserActivityInfo
{
    static const Schema& fields();
};

struct UserSupplyInfo
{
    static const Schema& fields();
};

struct AdInfo
{
    static const Schema& fields();
};

}
