/*
 * Checks the road network that RoadService builds from the cell lists of a map file: the search
 * for a route along one-way roads, and the lines shown for the legs of a plan. Two tests sweep
 * maps 1 to 12 with networks of their own, two write a small map through Load into the fixture's
 * service, and the last drives a single Road without a service.
 */
#include "game/battlefield/ground/RoadService.h"

#include "engine/tree/assets/TextAsset.h"
#include "game/battlefield/ground/Road.h"
#include "game/battlefield/ground/RoadShow.h"
#include "tests/game/battlefield/LandTest.h"

using namespace Qel;
using Cells = std::vector<Vec2i>;

namespace {

class RoadServiceTest : public LandTest
{
protected:
    // An entry is a flat list of coordinates, so {0, 0, 0, 1} is a road from {0, 0} to {0, 1}. The
    // asset dies when Load returns, so SetRoad must have taken what it needs by then.
    void Load(const MapFile::Entries& entries)
    {
        const TextAsset file(MapFile::Write(entries));
        roads.SetRoad(&file);
    }
    bool IsDrawn(Vec2i start, Vec2i end) const
    {
        const RoadShow* show = roads.GetShow(start, end);
        return show && show->line->IsActive() && !show->line->points.empty();
    }

    RoadService roads;
};

}

TEST_F(RoadServiceTest, EveryPairOfSitesHasARouteAlongRoads)
{
    for (int map = 1; map <= 12; map++)
    {
        const GridTerrain& terrain = *MakeTerrain(map);
        const MapFile::CellLists listed = MapFile::ReadCells(terrain.rResource.Get());
        const Cells sites = SitesOf(terrain);
        RoadService network;
        network.SetRoad(terrain.rResource.Get());
        for (const Vec2i from : sites)
            for (const Vec2i to : sites)
            {
                // Walks the route: a leg must be a listed road that starts where the one before it
                // ended. An empty route passes only if from and to are the same site.
                Vec2i at = from;
                for (const Cells& leg : network.FindRoads(from, to))
                {
                    ASSERT_TRUE(std::ranges::find(listed, leg) != listed.end() && leg.front() == at);
                    at = leg.back();
                }
                ASSERT_EQ(at, to) << "map " << map;
            }
    }
}

// The search takes either of two equal ways, and troops would fight at a foreign site for no reason.
TEST_F(RoadServiceTest, NoWayRoundThePlayersKeepIsAsLongAsTheOneOverIt)
{
    for (int map = 1; map <= 12; map++)
    {
        const GridTerrain& terrain = *MakeTerrain(map);
        RoadService network;
        network.SetRoad(terrain.rResource.Get());
        const Vec2i keep = SitesOf(terrain).front();
        network.GetNode(keep)->Status = 1; // closes it to the search
        for (const auto& [from, road] : network.GetRoads(keep))
            for (const auto& [to, otherRoad] : network.GetRoads(keep))
            {
                // Legs are counted with both end cells, as are road and otherRoad, so the sums
                // compare. Roads of 5 and 7 cells over the keep forbid a way round that adds up to
                // 12. Where there is no way round the sum stays 0, which passes.
                size_t wayRound = 0;
                for (const Cells& leg : network.FindRoads(from, to))
                    wayRound += leg.size();
                EXPECT_NE(wayRound, road.size() + otherRoad.size())
                    << Format("map {0}, from {1} to {2}", map, from, to);
            }
    }
}

TEST_F(RoadServiceTest, RoadsLeadOneWayAndTheFirstOfTwoIsKept)
{
    Load({{0, 0, 0, 1, 0, 2}, {0, 0, 1, 1, 1, 2, 0, 2}});
    EXPECT_EQ(roads.FindRoads({0, 0}, {0, 2}), (std::vector<Cells>{{{0, 0}, {0, 1}, {0, 2}}}));
    EXPECT_EQ(roads.GetNode({0, 0})->Connections.size(), 1u);
    // Against the direction of the road, from a cell to itself, and from a cell without roads.
    for (const auto& [from, to] :
         {std::pair<Vec2i, Vec2i>{{0, 2}, {0, 0}}, {{0, 0}, {0, 0}}, {{5, 5}, {0, 2}}})
    {
        EXPECT_TRUE(roads.FindPath(from, to).empty());
        roads.ShowRoad(from, to);
        EXPECT_FALSE(IsDrawn(from, to));
    }
    // Written one after another without separators, both pairs would give the digits 34560.
    EXPECT_NE(RoadService::MakeRoadKey({3, 45}, {6, 0}), RoadService::MakeRoadKey({3, 4}, {56, 0}));
}

TEST_F(RoadServiceTest, ALegIsDrawnWhileAnyoneShowsIt)
{
    Load({{0, 0, 0, 1}, {0, 1, 0, 2}, {0, 2, 0, 3}});
    const Cells plan = {{0, 0}, {0, 1}, {0, 2}, {0, 3}};
    const auto drawn = [&] {
        return std::array{IsDrawn(plan[0], plan[1]), IsDrawn(plan[1], plan[2]), IsDrawn(plan[2], plan[3])};
    };
    // Hiding what nobody shows must not push a count below zero, or the next real show would be
    // swallowed.
    roads.HideRoads(plan, 0);
    roads.ShowRoads(plan, -1);
    roads.ShowRoads(plan, 1);
    roads.ShowRoads(plan, 2);
    EXPECT_EQ(drawn(), (std::array{false, true, true}));
    EXPECT_EQ(roads.GetShow(plan[1], plan[2])->line->SharedMaterial()->GetColor(), RelationColors::enemy);
    // The last leg is wanted by more than one show, so passing index 3 once must not erase it.
    for (const int32_t index : {0, 2, 3, 4})
        roads.ChangeRoads(plan, index);
    EXPECT_EQ(drawn(), (std::array{false, false, true}));
    roads.HideRoads(plan, 2);
    EXPECT_EQ(drawn(), (std::array{false, false, false}));
}

TEST_F(RoadServiceTest, APlainRoadStaysUntilBothEndsHideIt)
{
    Road road;
    road.SetPath({{0, 0}, {0, 1}, {0, 2}, {1, 3}});
    road.Hide({0, 0});
    road.Show({0, 0});
    road.Show({1, 3});
    road.Hide({0, 0});
    // Held by reference, so the check after the last Hide sees the same list emptied.
    const std::vector<Vec3f>& points = road.Line()->line->points;
    ASSERT_EQ(points.size(), 1u + 1 + 4 + 1);
    EXPECT_TRUE(Same(points.back(), HexShape::Centre({1, 3}) + road.Line()->offset));
    road.Hide({1, 3});
    EXPECT_TRUE(points.empty());
}
