/*
 * Tracks the smallest upright box around points and other boxes, and compares boxes by their
 * corners. The inverted start makes the first Include take over the given box as it is, with no
 * flag for emptiness.
 */
#pragma once

#include "engine/base/maths/Vectors.h"

#include <algorithm>
#include <limits>

// An upright box that holds what it was given; nothing at first.
struct Extent
{
    static constexpr float endless = std::numeric_limits<float>::infinity();

    Vec2f low = {endless, endless};
    Vec2f high = {-endless, -endless};

    static constexpr Extent Everything() { return {{-endless, -endless}, {endless, endless}}; }

    void Include(const Extent& other)
    {
        low = {std::min(low.x, other.low.x), std::min(low.y, other.low.y)};
        high = {std::max(high.x, other.high.x), std::max(high.y, other.high.y)};
    }
    void Include(Vec2f point) { Include(Extent{point, point}); }

    // Sharing just an edge or a corner counts.
    bool Touches(const Extent& other) const
    {
        return low.x <= other.high.x && low.y <= other.high.y && high.x >= other.low.x &&
               high.y >= other.low.y;
    }
    // Equal boxes hold each other, and an empty box is held by any finite one.
    bool Holds(const Extent& other) const
    {
        return low.x <= other.low.x && low.y <= other.low.y && high.x >= other.high.x &&
               high.y >= other.high.y;
    }
};
