/*
 * Pairs the numbers of the AI enums with their names. The unnamed parameter only selects the
 * overload by its type.
 */
#include "game/skills/ai/AiCodes.h"

namespace Qel {

std::span<const EnumName> NamesOf(AI_COMMAND)
{
    // The numbers are written out by hand, so a change to the enum in AiCodes.h must be repeated
    // here; 6 is Sos in both. Static storage keeps the returned span valid.
    static constexpr EnumName names[] = {{0, "TargetCast"}, {1, "PositionCast"}, {2, "Help"},
                                         {3, "Patrol"},     {4, "Escape"},       {5, "Standby"},
                                         {6, "Sos"},        {7, "Stroll"},       {8, "Follow"}};
    return names;
}

std::span<const EnumName> NamesOf(AiPrerequisiteTarget)
{
    static constexpr EnumName names[] = {{0, "TARGET"}, {1, "ENEMY"}, {2, "PARTNER"},
                                         {3, "PREV"},   {4, "SELF"},  {5, "MASTER"}};
    return names;
}

std::span<const EnumName> NamesOf(AiPrerequisiteCompute)
{
    static constexpr EnumName names[] = {
        {0, "EQUAL"}, {1, "GREATER"}, {2, "LESS"}, {3, "GREATER_EQUAL"}, {4, "LESS_EQUAL"}};
    return names;
}

std::span<const EnumName> NamesOf(AiPrerequisiteSort)
{
    static constexpr EnumName names[] = {{0, "None"}, {1, "Asc"}, {2, "Desc"}};
    return names;
}

}
