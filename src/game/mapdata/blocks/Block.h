#pragma once

#include "engine/base/maths/Vectors.h"

#include <array>
#include <span>

namespace Qel {

// Flags. Left and Right are -x and +x, Bottom and Top are -z and +z.
enum class BlockDirection : int32_t
{
    Center = 0,
    Top = 1,
    Bottom = 2,
    Left = 4,
    Right = 8,
    LeftTop = 5,
    RightTop = 9,
    LeftBottom = 6,
    RightBottom = 10
};

// A rectangle of the ground plane: the y of its pairs runs along the world's z.
struct Block
{
    // 0 to 8, repeating every three blocks; 0 for an even position.
    int32_t index() const;
    int32_t seed() const { return index() + Position.x + Position.y; }

    // The block so many blocks away.
    Block Offset(int32_t x, int32_t z) const;
    Block ToDirection(BlockDirection direction) const;
    Vec2i GetOffset(const Block& block) const { return Position - block.Position; }

    // The area of `number` x `number` blocks round the centre; ToRect gives x, y, width and height.
    RectI ToRectInt(int32_t number = 1) const;
    Vec4f ToRect(int32_t number = 1) const;
    void FromRect(RectI rect);
    void UpdatePosition(Vec2i position);

    // The lower edges are inside, the upper ones are not.
    bool Contain(Vec3f point, bool wrap) const;
    bool Contain(Vec3f point, int32_t number) const;
    // The sides on which the point is at least so far from the centre.
    BlockDirection Direction(Vec3f point, int32_t xVision, int32_t zVision) const;

    Vec2i Position; // neighbours are 2 apart
    Vec3i Center;
    Vec2i Gap;     // half of the size
    Vec2i GapWrap; // the same with the margin in which a point still keeps this block
};

namespace BlockTools {

inline constexpr std::array<BlockDirection, 9> BlockList = {
    BlockDirection::Center,     BlockDirection::Top,      BlockDirection::Bottom,
    BlockDirection::Left,       BlockDirection::Right,    BlockDirection::LeftTop,
    BlockDirection::LeftBottom, BlockDirection::RightTop, BlockDirection::RightBottom};

// The 2 x 2 group towards a corner, the centre first; empty for any other direction.
std::span<const BlockDirection> BlockSimpleMap(BlockDirection corner);
int32_t PositionIndex(Vec2f position);

// A direction as -1, 0 or 1 on each axis, and back.
Vec2i StepOf(BlockDirection direction);
BlockDirection DirectionOf(Vec2i step);

}

}
