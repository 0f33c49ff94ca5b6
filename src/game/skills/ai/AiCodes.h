#pragma once

#include "engine/base/text/EnumNames.h"

#include <cstdint>

// The codes of AI definitions. A definition may hold other numbers too.

// Which command is judged after this one ran.
enum class AI_COMMAND_FLAG : int32_t
{
    OnlyOnce,         // the first
    HoldTarget,       // the same, as long as its target stays the best
    OnlyOnceContinue, // the next
    OnlyOnceReturn,   // the one before
};

// What a prerequisite measures.
enum class AI_INFO : int32_t
{
    Base,
    Attr,
};

enum class AI_BASE_SELECT : int32_t
{
    DISTANCE,
    NUMBER,
};

namespace Qel {

enum class AI_COMMAND : int32_t
{
    TargetCast,
    PositionCast,
    Help,
    Patrol,
    Escape,
    Standby,
    Sos,
    Stroll,
    Follow,
};

// The candidates of a prerequisite.
enum class AiPrerequisiteTarget : int32_t
{
    TARGET, // all that the group has seen
    ENEMY,
    PARTNER,
    PREV, // those that the prerequisite before has left
    SELF,
    MASTER,
};

enum class AiPrerequisiteCompute : int32_t
{
    EQUAL,
    GREATER,
    LESS,
    GREATER_EQUAL,
    LESS_EQUAL,
};

enum class AiPrerequisiteSort : int32_t
{
    None,
    Asc,
    Desc,
};

enum class AiModelKey : int32_t
{
    Standby,
    Attack,
    Defense,
    Escape,
};

std::span<const EnumName> NamesOf(AI_COMMAND);
std::span<const EnumName> NamesOf(AiPrerequisiteTarget);
std::span<const EnumName> NamesOf(AiPrerequisiteCompute);
std::span<const EnumName> NamesOf(AiPrerequisiteSort);

}
