#pragma once

#include "game/records/schema/Schema.h"

// What is bought level by level: the talents of a unit and the sciences. Refresh a row to get its state for
// what the player has now.
namespace project::core::Corvane {

struct PowerLevelInfo
{
    static const Schema& fields();
};

struct ScienceLevelInfo
{
    static const Schema& fields();
};

// A talent, at the level of the unit whose detail was decoded last.
struct PowerInfo
{
    static const Schema& fields();
};

struct ScienceInfo
{
    static const Schema& fields();
};

struct LegionScienceInfo
{
    static const Schema& fields();
};

}
