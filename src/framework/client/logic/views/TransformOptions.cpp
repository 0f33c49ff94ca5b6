/*
 * Describes the settings of a synchronised transform for the field table, and answers which of
 * position, rotation and scale the chosen TransformParam covers. Code that writes a transform and
 * code that reads it can ask the same three questions and so agree on the parts.
 */
#include "framework/client/logic/views/TransformOptions.h"

namespace Qel::Corvane::Scripts {

// The numbers must stay equal to those of the enum. They are plain choices and not bits: 3 is
// OnlyScale, not position with rotation.
std::span<const EnumName> NamesOf(TransformParam)
{
    static constexpr EnumName names[] = {{0, "Off"},       {1, "OnlyPosition"},        {2, "OnlyRotation"},
                                         {3, "OnlyScale"}, {4, "PositionAndRotation"}, {5, "All"}};
    return names;
}

// The table is built at the first call and shared by later ones.
const FieldTable& TransformOptions::Fields()
{
    using Self = TransformOptions;
    static const FieldTable table =
        FieldTable::Of<Self>("TransformOptions")
            .Add("TransformParam", &Self::TransformParam, "What is synchronised")
            .Add("positionParam", &Self::positionParam, "How a copy follows the position")
            .Add("positionSpeed", &Self::positionSpeed, "Units a second")
            .Add("Acceleration", &Self::Acceleration, "Of MoveTowardsComplex, while away from the target")
            .Add("Deceleration", &Self::Deceleration, "Of MoveTowardsComplex, at the target")
            .Add("TeleportEnabled", &Self::TeleportEnabled, "A copy that is far behind jumps")
            .Add("TeleportIfDistanceGreaterThan", &Self::TeleportIfDistanceGreaterThan, "How far that is")
            .Add("extrapolatedParam", &Self::extrapolatedParam, "How a copy guesses ahead")
            .Add("extrapolatedPositionSpeed", &Self::extrapolatedPositionSpeed, "Of the guess FixedSpeed")
            .Add("IncludingRoundTripTime", &Self::IncludingRoundTripTime, "The guess allows for the ping")
            .Add("NumberOfStoredPositions", &Self::NumberOfStoredPositions, "The guess needs two or more")
            .Add("IfTimeLesserThan", &Self::IfTimeLesserThan, "Double ticks after which the guess ends")
            .Add("rotationParam", &Self::rotationParam, "How a copy follows the rotation")
            .Add("rotationSpeed", &Self::rotationSpeed, "Degrees a second")
            .Add("scaleParam", &Self::scaleParam, "How a copy follows the scale along x")
            .Add("scaleSpeed", &Self::scaleSpeed, "Its change a second");
    return table;
}

// The member has the same name as its enum, so the enum has to be reached through its namespace.
// PositionAndRotation makes this and HasRotation true and HasScale false.
bool TransformOptions::HasPosition() const
{
    using enum Scripts::TransformParam;
    return TransformParam == OnlyPosition || TransformParam == PositionAndRotation || TransformParam == All;
}

bool TransformOptions::HasRotation() const
{
    using enum Scripts::TransformParam;
    return TransformParam == OnlyRotation || TransformParam == PositionAndRotation || TransformParam == All;
}

// Scale is covered alone or together with both others; there is no choice that pairs it with just
// one of them.
bool TransformOptions::HasScale() const
{
    using enum Scripts::TransformParam;
    return TransformParam == OnlyScale || TransformParam == All;
}

}
