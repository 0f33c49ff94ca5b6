/*
 * Pairs the codes of the shared enumerations with their names, one table for each enumeration. The
 * type of the argument alone picks the overload, and its value is not read. The tables repeat the
 * numbers of the header by hand, so a code that is added or renumbered there needs the same change
 * here; the compiler does not compare the two.
 */
#include "framework/core/interfaces/ObjectKinds.h"

namespace Qel {

std::span<const EnumName> NamesOf(ChangeType)
{
    // Static, because the span only points at the table: a plain local array would be gone when
    // the caller reads it.
    static constexpr EnumName names[] = {{0, "None"},      {1, "AddAttr"},   {2, "SubAttr"},
                                         {3, "AddBuff"},   {4, "ClearBuff"}, {5, "AddHealth"},
                                         {6, "SubHealth"}, {7, "ChangeAttr"}};
    return names;
}

std::span<const EnumName> NamesOf(ObjectCollider)
{
    static constexpr EnumName names[] = {{0, "Empty"}, {1, "Box"}, {2, "Sphere"}, {3, "Capsule"}};
    return names;
}

std::span<const EnumName> NamesOf(ObjectControl)
{
    static constexpr EnumName names[] = {
        {0, "Base"}, {1, "Player"}, {2, "OtherPlayer"}, {3, "Ai"}, {4, "AiPlayer"}};
    return names;
}

std::span<const EnumName> NamesOf(SkillHandleType)
{
    // The same name can have another number elsewhere: Ready is 3 here, 2 in SkillCastStatus and 1
    // in SkillCastType, so a number must be looked up in the table of its own type.
    static constexpr EnumName names[] = {
        {0, "Default"}, {1, "Switch"}, {2, "Repeat"}, {3, "Ready"}, {4, "Sustained"}};
    return names;
}

std::span<const EnumName> NamesOf(SkillCastStatus)
{
    static constexpr EnumName names[] = {{0, "Start"}, {1, "End"}, {2, "Ready"}, {3, "Stop"}, {4, "Cancel"}};
    return names;
}

std::span<const EnumName> NamesOf(SkillCastNeed)
{
    static constexpr EnumName names[] = {{0, "None"},           {1, "Target"},           {2, "Position"},
                                         {3, "MultipleTarget"}, {4, "MultiplePosition"}, {5, "NoneOrTarget"}};
    return names;
}

std::span<const EnumName> NamesOf(SkillCastType)
{
    static constexpr EnumName names[] = {
        {0, "Now"}, {1, "Ready"}, {2, "Sustained"}, {3, "ReadyAndSustained"}};
    return names;
}

std::span<const EnumName> NamesOf(TargetRelation)
{
    static constexpr EnumName names[] = {{0, "None"}, {1, "Self"}, {2, "Partner"}, {3, "Enemy"}};
    return names;
}

std::span<const EnumName> NamesOf(TargetStatus)
{
    static constexpr EnumName names[] = {{0, "Live"}, {1, "Die"}};
    return names;
}

std::span<const EnumName> NamesOf(HexD)
{
    static constexpr EnumName names[] = {{0, "Up"},   {1, "UpLeft"},    {2, "DownLeft"},
                                         {3, "Down"}, {4, "DownRight"}, {5, "UpRight"}};
    return names;
}

}
