/*
 * Does the arithmetic of a grid of ground blocks whose positions count in half blocks: a block is
 * 2 * Gap wide, UpdatePosition puts its centre at Gap * Position, and neighbours are two positions
 * away. Block moves, measures and tests one rectangle, and leaves the conversions between
 * directions, steps and indices to BlockTools.
 */
#include "game/mapdata/blocks/Block.h"

#include <cmath>

namespace Qel {

// Blocks side by side share an edge, and the half-open test gives a point on it to just one of
// them: centre 10 and half size 5 take 5 but not 15.
static bool IsWithinHalfSize(Vec3i center, Vec2i half, Vec3f point)
{
    const auto within = [](float value, int32_t middle, int32_t reach) {
        return static_cast<float>(middle - reach) <= value && value < static_cast<float>(middle + reach);
    };
    return within(point.x, center.x, half.x) && within(point.z, center.z, half.y);
}

int32_t Block::index() const
{
    return BlockTools::PositionIndex({static_cast<float>(Position.x), static_cast<float>(Position.y)});
}

Block Block::Offset(int32_t x, int32_t z) const
{
    // With a Gap of 10, Offset(1, 0) adds 2 to Position.x and 20 to Center.x.
    return {Position + Vec2i{2 * x, 2 * z}, Center + Vec3i{2 * x * Gap.x, 0, 2 * z * Gap.y}, Gap, GapWrap};
}

Block Block::ToDirection(BlockDirection direction) const
{
    const Vec2i step = BlockTools::StepOf(direction);
    return Offset(step.x, step.y);
}

RectI Block::ToRectInt(int32_t number) const
{
    return {Center.x - number * Gap.x, Center.z - number * Gap.y, 2 * number * Gap.x, 2 * number * Gap.y};
}

Vec4f Block::ToRect(int32_t number) const
{
    const RectI rect = ToRectInt(number);
    return {static_cast<float>(rect.x), static_cast<float>(rect.y), static_cast<float>(rect.width),
            static_cast<float>(rect.height)};
}

void Block::FromRect(RectI rect)
{
    // Halving drops an odd unit: a width of 5 gives a Gap of 2. Position and GapWrap keep their
    // old values.
    Gap = {rect.width / 2, rect.height / 2};
    Center.x = rect.MinX() + Gap.x;
    Center.z = rect.MinY() + Gap.y;
}

void Block::UpdatePosition(Vec2i position)
{
    Position = position;
    Center.x = Gap.x * position.x;
    Center.z = Gap.y * position.y;
}

bool Block::Contain(Vec3f point, bool wrap) const
{
    return IsWithinHalfSize(Center, wrap ? GapWrap : Gap, point);
}

bool Block::Contain(Vec3f point, int32_t number) const
{
    return IsWithinHalfSize(Center, {number * Gap.x, number * Gap.y}, point);
}

BlockDirection Block::Direction(Vec3f point, int32_t xVision, int32_t zVision) const
{
    const auto side = [](float value, int32_t middle, int32_t vision) {
        // With a vision of 0 a value on the middle counts as the lower side, so both axes have a
        // side and the result is a corner.
        if (value <= static_cast<float>(middle - vision))
            return -1;
        return value >= static_cast<float>(middle + vision) ? 1 : 0;
    };
    return BlockTools::DirectionOf({side(point.x, Center.x, xVision), side(point.z, Center.z, zVision)});
}

std::span<const BlockDirection> BlockTools::BlockSimpleMap(BlockDirection corner)
{
    using enum BlockDirection;
    static constexpr BlockDirection groups[4][4] = {{Center, Left, Top, LeftTop},
                                                    {Center, Left, Bottom, LeftBottom},
                                                    {Center, Right, Top, RightTop},
                                                    {Center, Right, Bottom, RightBottom}};
    for (const auto& group : groups)
        if (group[3] == corner)
            return group;
    return {};
}

int32_t BlockTools::PositionIndex(Vec2f position)
{
    // 0, 1 and 2 for the remainders 1, 3 and 5; -1 for all others.
    const auto place = [](float value) {
        const float rest = std::fmod(value, 6.0f);
        if (std::abs(std::fmod(rest, 2.0f)) != 1)
            return -1;
        // Adding 6 lifts negative remainders into range. Position (-1, 3) gives column 5 / 2 = 2
        // and row 3 / 2 = 1, hence index 5.
        return (static_cast<int32_t>(rest) + 6) % 6 / 2;
    };
    const int32_t column = place(position.x);
    const int32_t row = place(position.y);
    return column < 0 || row < 0 ? 0 : 3 * row + column;
}

Vec2i BlockTools::StepOf(BlockDirection direction)
{
    // Searches with DirectionOf, so that its table alone defines both ways; a value the table
    // lacks gives the zero step.
    for (int32_t x = -1; x <= 1; ++x)
        for (int32_t y = -1; y <= 1; ++y)
            if (DirectionOf({x, y}) == direction)
                return {x, y};
    return {};
}

BlockDirection BlockTools::DirectionOf(Vec2i step)
{
    using enum BlockDirection;
    static constexpr BlockDirection byStep[3][3] = {
        {LeftBottom, Left, LeftTop}, {Bottom, Center, Top}, {RightBottom, Right, RightTop}};
    // Both parts must be within -1 to 1, as they index the table: step (1, -1) reads byStep[2][0],
    // RightBottom.
    return byStep[step.x + 1][step.y + 1];
}

}
