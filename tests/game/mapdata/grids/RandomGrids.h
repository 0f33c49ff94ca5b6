#pragma once

#include "game/mapdata/grids/JPSGrid.h"

#include <gtest/gtest.h>

#include <random>

// Up to 14 x 14 cells of the state `open`, of which up to half have the other one of 0 and 1.
inline Qel::Pathfinding::JPSGrid::States RandomStates(std::mt19937& random, int32_t open)
{
    const size_t height = 2 + random() % 13;
    Qel::Pathfinding::JPSGrid::States states(2 + random() % 13, std::vector<int32_t>(height));
    const unsigned walls = random() % 50;
    for (auto& column : states)
        for (int32_t& state : column)
            state = random() % 100 < walls ? 1 - open : open;
    return states;
}

// Whether the path leads from the start to the goal, from neighbour to neighbour, over open cells.
template <class IsOpen>
testing::AssertionResult IsWalk(const Qel::Pathfinding::JPSInterface& rules, Vec2i at, Vec2i goal,
                                const std::vector<Vec2i>& path, IsOpen isOpen)
{
    for (const Vec2i next : path)
    {
        bool isNeighbour = false;
        for (uint8_t dir = 0; dir < rules.DirectionCount(); ++dir)
            isNeighbour |= at + rules.GetDirection(at, dir) == next;
        if (!isNeighbour || !isOpen(next))
            return testing::AssertionFailure() << "bad step to " << next.x << "," << next.y;
        at = next;
    }
    return at == goal ? testing::AssertionSuccess() : testing::AssertionFailure() << "it ends elsewhere";
}
