#pragma once

#include "game/records/schema/Schema.h"

// The kinds of units, and the commands that can be given on the map.
namespace project::core::Corvane {

struct UnitLevelInfo
{
    static const Schema& fields();
};

struct UnitInfo
{
    static const Schema& fields();
};

// A kind of unit that the player can create.
struct CreateUnitInfo
{
    static const Schema& fields();
};

// A command. Its durations are seconds.
struct DirectInfo
{
    static const Schema& fields();
};

// What is offered for the selected objects. Its costs don't count for "satisfy".
struct OperationInfo
{
    static const Schema& fields();
};

}
