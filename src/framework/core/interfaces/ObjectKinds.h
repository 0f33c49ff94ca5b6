/*
 * Fixes the numbers of the codes for changes, colliders, control, skills, targets and hexagon
 * sides, and declares a lookup of names for each. Stored and sent data holds these numbers, so
 * moving an enumerator must not change its number, and a new one should take a number that is
 * still free.
 */
#pragma once

#include "engine/base/text/EnumNames.h"

#include <cstdint>

// The codes that object interfaces, definition records and changes share. Rows and the wire carry them as
// one byte, so unknown values may come along and must survive.
namespace Qel {

enum class ChangeType : uint8_t
{
    None = 0,
    AddAttr = 1,
    SubAttr = 2,
    AddBuff = 3,
    ClearBuff = 4,
    AddHealth = 5,
    SubHealth = 6,
    ChangeAttr = 7
};

enum class ObjectCollider : uint8_t
{
    Empty = 0,
    Box = 1,
    Sphere = 2,
    Capsule = 3
};

enum class ObjectControl : uint8_t
{
    Base = 0,
    Player = 1,
    OtherPlayer = 2,
    Ai = 3,
    AiPlayer = 4
};

enum class SkillHandleType : uint8_t
{
    Default = 0,
    Switch = 1,
    Repeat = 2,
    Ready = 3,
    Sustained = 4
};

enum class SkillCastStatus : uint8_t
{
    Start = 0,
    End = 1,
    Ready = 2,
    Stop = 3,
    Cancel = 4
};

enum class SkillCastNeed : uint8_t
{
    // The numbers are not flags to be combined: 1 | 2 is 3, which means MultipleTarget, not Target
    // and Position together.
    None = 0,
    Target = 1,
    Position = 2,
    MultipleTarget = 3,
    MultiplePosition = 4,
    NoneOrTarget = 5
};

enum class SkillCastType : uint8_t
{
    Now = 0,
    Ready = 1,
    Sustained = 2,
    ReadyAndSustained = 3
};

enum class TargetRelation : uint8_t
{
    None = 0,
    Self = 1,
    Partner = 2,
    Enemy = 3
};

enum class TargetStatus : uint8_t
{
    Live = 0,
    Die = 1
};

// The six sides of a flat-topped hexagon.
enum class HexD : int32_t
{
    // The sides run counterclockwise from the top, so the opposite of side n is (n + 3) % 6:
    // UpRight, 5, gives 2, DownLeft.
    Up = 0,
    UpLeft = 1,
    DownLeft = 2,
    Down = 3,
    DownRight = 4,
    UpRight = 5
};

std::span<const EnumName> NamesOf(ChangeType);
std::span<const EnumName> NamesOf(ObjectCollider);
std::span<const EnumName> NamesOf(ObjectControl);
std::span<const EnumName> NamesOf(SkillHandleType);
std::span<const EnumName> NamesOf(SkillCastStatus);
std::span<const EnumName> NamesOf(SkillCastNeed);
std::span<const EnumName> NamesOf(SkillCastType);
std::span<const EnumName> NamesOf(TargetRelation);
std::span<const EnumName> NamesOf(TargetStatus);
std::span<const EnumName> NamesOf(HexD);

}
