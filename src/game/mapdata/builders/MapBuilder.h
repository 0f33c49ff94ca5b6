#pragma once

#include "engine/base/json/Json.h"
#include "engine/run/Task.h"
#include "game/mapdata/wire/MapPath.h"

namespace Qel::MapData {

// Collects the template of a map, and talks to the HTTP map service, which makes maps from templates.
class MapBuilder
{
public:
    static MapBuilder Get() { return {}; }

    MapBuilder& Size(int32_t width, int32_t height);
    MapBuilder& Block(int32_t width, int32_t height);
    MapBuilder& Center(Vec2i center);
    MapBuilder& Mode(MapMode mode);
    MapBuilder& SetBoundary(std::vector<Vec2i> boundary);
    MapBuilder& SetDataNode(std::vector<DataNode> nodes);
    MapBuilder& AddDefineNode(DefineNodeData node);
    MapBuilder& SelectPosition(std::string_view name, Vec2i position);

    // The three parts of the template. The texts hold MessagePack bytes.
    std::string SelectPosition() const;
    std::string PathData() const;
    Json InitData() const { return define.Object(); }

    // The requests; main thread. A failure is logged too.
    static Task<Result<int32_t>> CreateMap(std::string userId, std::string pathData, Json defineData);
    static Task<Result<int32_t>> UpdateMap(std::string userId, int32_t mapId, std::string pathData,
                                           Json defineData, std::string selectPosition);
    // Marks the cells as road blocks.
    static Task<Result<int32_t>> PointMap(std::string mapNo, int32_t key, std::vector<Vec2i> positions);
    static Task<std::optional<std::vector<Vec2i>>> PathMap(std::string mapNo, Vec2i start, Vec2i end);

private:
    MapPath path;
    MapDefine define;
    std::vector<MapPosition> positions;
};

}
