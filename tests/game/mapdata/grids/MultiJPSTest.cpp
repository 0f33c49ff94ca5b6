/*
 * Tests routes over a map put together from areas, and the graph searches on nodes and tables. The
 * fixture joins three hex areas at (5, 2) and (10, 4), so a route from the first to the last has
 * to pass both points. Its tests follow each route cell by cell, with 0 as the open state. The
 * Dijkstra, Node and Floyd tests build small graphs by hand.
 */
#include "game/mapdata/grids/MultiJPS.h"

#include "game/mapdata/grids/Floyd.h"
#include "game/mapdata/grids/JPSInstances.h"
#include "tests/game/mapdata/grids/RandomGrids.h"

#include <gmock/gmock.h>

using namespace Qel::Pathfinding;
using testing::ElementsAre;

namespace {

// Three areas in a row that overlap by one column. The middle one starts at an odd column.
class MultiJPSTest : public testing::Test
{
protected:
    MultiJPSTest()
    {
        map.SetDiagnostics(false);
        // This obstacle is set before the areas are added; the tests change cells afterwards
        // through UpdateNode.
        map.SetStatus({2, 2}, 1);
        Add(0, 6, {{5, 2}});
        Add(5, 11, {{5, 2}, {10, 4}});
        Add(10, 16, {{10, 4}});
    }
    void Add(int32_t left, int32_t right, std::vector<Vec2i> points)
    {
        // The right and lower edges lie outside the area: 0 to 6 and 5 to 11 share only column 5,
        // and the last area ends with column 15.
        map.AddArea({{left, 0}, {right, 0}, {right, 6}, {left, 6}}, points);
    }
    testing::AssertionResult Walks(Vec2i start, Vec2i end)
    {
        return IsWalk(rules, start, end, path, [&](Vec2i cell) { return map.GetStatus(cell) == 0; });
    }

    const HexFPSInstance rules;
    MultiJPS map{rules};
    std::vector<Vec2i> path;
};

}

TEST_F(MultiJPSTest, ARouteHasNoHoleFromAnyCellToAnyOther)
{
    // A number stands for a cell of 16 columns and 6 rows, so 14 is (2, 2), the one cell the
    // fixture blocks. Ends of the same parity as the start are tried, 96 * 48 = 4608 searches,
    // with the start itself among them.
    for (int from = 0; from < 96; from += 1)
        for (int to = from % 2; to < 96; to += 2)
        {
            const Vec2i start{from / 6, from % 6};
            const Vec2i end{to / 6, to % 6};
            const bool isOpen = map.GetStatus(start) == 0 && map.GetStatus(end) == 0;
            ASSERT_EQ(map.FindPath(start, end, 0, path), isOpen) << from << " " << to;
            ASSERT_TRUE(!isOpen || Walks(start, end)) << from << " " << to;
        }
    EXPECT_FALSE(map.FindPath({1, 1}, {16, 1}, 0, path));
}

TEST_F(MultiJPSTest, AWalledLegEndsTheRoute)
{
    for (int32_t y = 0; y < 6; ++y)
        map.UpdateNode({8, y}, 1);
    EXPECT_FALSE(map.FindPath({1, 1}, {14, 1}, 0, path));
    // The first leg is kept although the second one fails at the wall, so the path stops at the
    // joining point.
    EXPECT_TRUE(Walks({1, 1}, {5, 2})) << "the cells so far";

    map.UpdateNode({8, 0}, 0);
    map.UpdateNode({10, 3}, 1);
    EXPECT_TRUE(map.FindPath({1, 1}, {11, 0}, 0, path));
    EXPECT_TRUE(Walks({1, 1}, {11, 0})) << "a wall where areas overlap stands in both";
    // Other cells of column 10 are still open, but areas connect only at their points, and this
    // was the last one.
    map.UpdateNode({10, 4}, 1);
    EXPECT_FALSE(map.FindPath({1, 1}, {14, 1}, 0, path));
}

TEST_F(MultiJPSTest, ListsItsPointsAndRefusesAThirdArea)
{
    // Dispose runs after each round, and the second round shows that the listing then starts anew.
    // A point shared by two areas is listed once.
    for (int round = 0; round < 2; ++round, map.Dispose())
    {
        std::vector<Vec2i> points;
        while (map.MoveNext())
            points.push_back(map.Current()->Point);
        EXPECT_THAT(points, ElementsAre(Vec2i{5, 2}, Vec2i{10, 4}));
    }
    EXPECT_THROW(Add(3, 8, {{5, 2}}), std::logic_error);
}

TEST(Dijkstra, TakesTheCheaperWayAlsoWhenItIsFree)
{
    Node a{0, {0, 0}}, b{0, {1, 0}}, c{0, {2, 0}}, d{0, {3, 0}};
    a.ConnectedNode(d, 9);
    a.ConnectedNode(b, 0);
    b.ConnectedNode(c, 0);
    c.ConnectedNode(d, 4);
    Dijkstra search;
    std::vector<Node*> path;
    const auto route = [&](Node& from, Node& to) {
        path.clear();
        return search.ToDijkstra(from, to, 0, path, Dijkstra::BaseCost);
    };
    // The direct edge costs 9, the way over b and c 0 + 0 + 4 = 4. An edge of cost 0 must count as
    // an edge.
    EXPECT_EQ(route(a, d), 4);
    EXPECT_THAT(path, ElementsAre(&a, &b, &c, &d));
    EXPECT_EQ(route(a, c), 0);
    EXPECT_TRUE(search.Found());
    route(a, a);
    EXPECT_THAT(path, ElementsAre(&a));
    c.Status = 1;
    EXPECT_EQ(route(a, d), 9);
    // The edges lead one way, so there is no route back. The cost 0 is the same as for the free
    // route above; only Found tells them apart.
    EXPECT_EQ(route(d, a), 0);
    EXPECT_FALSE(search.Found());
    EXPECT_THAT(path, ElementsAre());
}

TEST(Node, ConnectsByManhattanDistance)
{
    Node a{0, {0, 0}}, far{0, {3, 4}}, near{0, {0, 1}};
    const std::vector<Node*> all{&a, &far, &near};
    a.ConnectDuplex(all);
    a.ConnectDuplex(all);
    a.ConnectDuplex(far);
    const auto costs = [](float cost) { return testing::Field(&Edge::Cost, cost); };
    // The list holds a itself, which must not give an edge of cost 0. The 7 is 3 + 4.
    EXPECT_THAT(a.Connections, ElementsAre(costs(1), costs(7), costs(7)));
    EXPECT_THAT(far.Connections, ElementsAre(costs(7)));
    a.DisconnectDuplex(all);
    EXPECT_TRUE(a.Connections.empty() && far.Connections.empty());
}

TEST(Floyd, FindsWaysOverOtherNodes)
{
    Floyd table;
    // A chain in which each node leads to the next for 2, so five steps cost 10. INT32_MAX means
    // no way and must survive Update, where adding to it would overflow.
    for (size_t from = 0; from < Floyd::size; ++from)
        for (size_t to = 0; to < Floyd::size; ++to)
            table.dist[from][to] = to == from ? 0 : to == from + 1 ? 2 : INT32_MAX;
    table.Update();
    EXPECT_EQ(table.dist[0][5], 10);
    EXPECT_EQ(table.dist[5][0], INT32_MAX);
}
