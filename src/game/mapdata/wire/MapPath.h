/*
 * Plain holders that a caller fills and then writes with Object; none of them reads its form back.
 * MapPath carries the grid and its DataNodes, MapInit the named and inline objects placed at the
 * start, and MapDefine a list of nodes as JSON. The order of the fields here is not the order of
 * the slots, which the Object bodies alone decide.
 */
#pragma once

#include "game/mapdata/wire/Codes.h"
#include "game/mapdata/wire/PositionInt.h"
#include "game/mapdata/wire/SubmitData.h"

// Enough here because Json is only a return type; code that calls such an Object needs the full
// class.
class Json;

// The template from which the map service makes a map: its grid, and what stands on it at the start.
namespace Qel::MapData {

struct ShowDataNode : ListedData<ShowDataNode>
{
    Value Object() const override;

    int32_t DataType = 0;
    std::string Id;
    std::string Name;
    // None is written as empty bytes, so the slot is still there.
    std::optional<PositionInt> Position;
};

// Outside ListedData, since its Object gives Json and not a Value.
struct DefineNodeData
{
    Json Object() const;
    static Value Array(const std::vector<ShowDataNode>& list) { return ShowDataNode::Array(list); }

    int32_t DataType = 0;
    std::string Key;
    PositionInt Position;
};

struct InlineDataNode : ListedData<InlineDataNode>
{
    Value Object() const override;

    int32_t DataType = 0;
    std::string Id;
    int32_t Identity = 0;
    ValueMap Params;
    std::optional<PositionInt> Position;
};

// A special cell of the grid, such as a road.
struct DataNode : ListedData<DataNode>
{
    DataNode(PositionInt position, uint8_t type) : Position(position), Type(type) {}
    Value Object() const override;

    PositionInt Position;
    uint8_t Type;
};

struct DataDefineNode : ListedData<DataDefineNode>
{
    // The key is copied, so the viewed text need not outlive the call.
    DataDefineNode(Vec2i position, std::string_view key, int32_t identity)
        : Position(position), Key(key), Identity(identity)
    {
    }
    Value Object() const override;

    Vec2i Position;
    std::string Key;
    int32_t Identity;
};

struct RangeDefineNode : ListedData<RangeDefineNode>
{
    RangeDefineNode(Vec2i position, std::vector<Vec2i> range) : Position(position), Range(std::move(range)) {}
    Value Object() const override;

    Vec2i Position;
    std::vector<Vec2i> Range;
};

// The grid.
struct MapPath : SubmitData
{
    Value Object() const override;

    Vec2i Size;
    Vec2i Center;
    Vec2i Block;
    // Travels as its number: Square is 0, RowHex 1 and ColumnHex 2.
    MapMode Mode = MapMode::Square;
    std::vector<DataNode> DataNodes;
    std::vector<Vec2i> Boundary;
};

struct MapInit : SubmitData
{
    Value Object() const override;

    std::vector<ShowDataNode> Shows;
    std::vector<InlineDataNode> Inlines;
    // A shared record stays shared, so changes made to it before Object is called are written too;
    // a plain record is copied when assigned.
    SubmitRef Extend;
};

struct MapDefine
{
    Json Object() const;

    std::vector<DefineNodeData> Nodes;
};

// A place where a player may choose to start.
struct MapPosition : ListedData<MapPosition>
{
    Value Object() const override;

    std::string Id;
    std::string Name;
    Vec2i Position;
};

}
