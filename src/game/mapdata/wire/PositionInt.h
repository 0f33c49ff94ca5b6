#pragma once

#include "engine/base/values/Value.h"

#include <optional>
#include <string>
#include <vector>

namespace Qel::MapData {

// A cell of the map. Where there may be none, it stands in an optional, and none travels as empty bytes.
struct PositionInt
{
    int32_t X = 0;
    int32_t Y = 0;

    static constexpr PositionInt FromVector(Vec2i cell) { return {cell.x, cell.y}; }
    constexpr Vec2i ToVector2Int() const { return {X, Y}; }
    friend constexpr bool operator==(PositionInt, PositionInt) = default;

    static Value Object(std::optional<PositionInt> position);
    // Nil and empty bytes give none.
    static std::optional<PositionInt> Parse(const Value& bytes);
    static std::vector<std::optional<PositionInt>> ParseArray(const Value& array);
};

// A cell of one map.
struct MapNode
{
    MapNode() = default;
    MapNode(std::string mapNoId, Vec2i position) : MapNoId(std::move(mapNoId)), Position(position) {}
    explicit MapNode(const Value& form);

    std::string MapNoId;
    Vec2i Position;
};

}
