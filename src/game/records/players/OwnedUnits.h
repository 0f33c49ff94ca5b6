#pragma once

#include "game/records/schema/Schema.h"

// The player's units.
namespace project::core::Corvane {

// What a unit is doing.
struct Sustain
{
    static const Schema& fields();
};

// A repair or a training: its time, gain and cost.
struct ChangeStatus
{
    static const Schema& fields();
};

struct UnitAi
{
    static const Schema& fields();
};

struct UserUnitInfo
{
    static const Schema& fields();
};

// Decoding it replaces the relations "power", "unit" and "total".
struct UserUnitDetailInfo
{
    static const Schema& fields();
};

// A unit of the line-up.
struct UserFightUnitInfo
{
    static const Schema& fields();
};

struct GarageReadyInfo
{
    static const Schema& fields();
};

struct GarageTeamInfo
{
    static const Schema& fields();
};

}
