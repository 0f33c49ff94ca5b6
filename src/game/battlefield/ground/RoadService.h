#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/core/interfaces/GameServices.h"
#include "game/mapdata/grids/Dijkstra.h"

#include <string>

class RoadShow;
class TextAsset;

namespace Qel::MapData::Strategy {
class Build;
}

namespace Qel {

// The roads between the sites of the map: finds routes over them and shows the legs of routes. A road is its
// cells, both sites included, and leads one way; a route or plan is the sites that it passes. What has no
// road gives an empty answer and shows nothing.
class RoadService : public SceneService<RoadService>
{
public:
    using Cells = std::vector<Vec2i>;
    using Roads = OrderedMap<Vec2i, Cells>;

    // Loads the map file "r". Throws DataError for a damaged one, and then changes nothing.
    void SetRoad(const TextAsset* r);
    // Of two roads between the same sites the first is kept; returns whether this one was.
    bool SetRoad(Vec2i start, Vec2i end, Cells road);
    void SetNodeEdge(Vec2i start, Vec2i end, std::span<const Vec2i> road);

    Pathfinding::Node* GetNode(Vec2i p);
    // Nearly always the shortest route.
    Cells FindPath(Vec2i a, Vec2i b);
    std::vector<Cells> FindRoads(Vec2i a, Vec2i b);
    const Cells& GetRoad(Vec2i a, Vec2i b) const;
    bool HasRoad(Vec2i a) const { return rMap.contains(a); }
    // By their end, in the order of the file.
    const Roads& GetRoads(Vec2i a) const;

    static std::string MakeRoadKey(Vec2i start, Vec2i end);
    static std::string MakeRoadKey(std::span<const Vec2i> road);

    // The legs from that position of the plan on. Each show needs its hide.
    void ShowRoads(std::span<const Vec2i> plan, int32_t index);
    void HideRoads(std::span<const Vec2i> plan, int32_t index);
    // Hides the leg that ends at that position.
    void ChangeRoads(std::span<const Vec2i> plan, int32_t index);
    void ShowRoad(Vec2i start, Vec2i end);
    void HideRoad(Vec2i start, Vec2i end) { HideRoad(MakeRoadKey(start, end)); }
    void HideRoad(const std::string& key);
    // None for a leg that was never shown.
    RoadShow* GetShow(Vec2i start, Vec2i end) const;

    // A leg has the colour of the build at its end.
    void RefreshRoad(RoadShow& line, Vec2i end) const;
    void RefreshRoad(Vec2i end) const;
    void RefreshRoad(Vec2i end, const MapData::Strategy::Build& b) const;

    // The tables are usable from the start, and may be filled before a space registers the service.
    void OnInit() override {}
    void OnUpdate() override {}

private:
    std::vector<RoadShow*> LinesTo(Vec2i end) const;

    std::unordered_map<Vec2i, Roads> rMap;
    std::unordered_map<Vec2i, Pathfinding::Node> cMap;
    std::unordered_map<std::string, Ref<RoadShow>> uMap;
    std::unordered_multimap<Vec2i, Ref<RoadShow>> eMap;
    Pathfinding::Dijkstra core;
};

}
