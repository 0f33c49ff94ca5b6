/*
 * Builds a map template, sends it to a test service and compares the bodies that the service
 * received. The layout goes out as encoded wire data, the defined nodes as JSON and the selected
 * positions as a separate field of the update. Afterwards it blocks cells and asks for paths round
 * them, so those steps depend on each other.
 */
#include "game/mapdata/builders/MapBuilder.h"

#include "framework/shell/services/Manager.h"
#include "tests/framework/shell/Services.h"
#include "tests/support/TestAssets.h"
#include "tests/support/WireText.h"

#include <gmock/gmock.h>

using namespace Qel;
using namespace Qel::MapData;
using testing::ElementsAre;

TEST(MapBuilder, UploadsATemplateAndAsksForAPath)
{
    const TestAssets assets(
        {{"managersettings", AssetKind::Settings, R"({"authToken": "manager-secret", "mapApi": "/map"})"}});
    Manager::SetDomain(Services::Get().Host());
    // Fetches the last body the service received, so it has to be read before another upload
    // replaces it.
    const auto lastBody = [] { return Wait(Manager::Get(Manager::Url("/map/last")))->ToText(); };

    MapBuilder map = MapBuilder::Get();
    EXPECT_EQ(map.InitData().Write(), R"({"nodes":[]})");
    map.Size(5, 3)
        .Center({1, 0})
        .Block(24, 12)
        .Mode(MapMode::RowHex)
        .SetBoundary({{2, 1}})
        .SetDataNode({{{0, 1}, 7}});
    map.AddDefineNode({5, "base", {3, -2}}).SelectPosition("north", {3, -2});
    // The order is fixed by the format, not by the calls: data nodes come before the boundary
    // although they were set after it.
    const std::string path =
        Base64::Encode(WireText::BytesOf("[<0503>,<0100>,<180c>,1,[[<0001>,7]],[<0201>]]"));
    const std::string shared =
        R"("people":100,"aiNumber":10,"path":")" + path +
        R"(","define":"{\"nodes\":[{\"dataType\":5,\"key\":\"base\",\"position\":\"3,-2\"}]}")";

    const Result<int32_t> number = Wait(MapBuilder::CreateMap("ann", map.PathData(), map.InitData()));
    ASSERT_TRUE(number);
    EXPECT_EQ(lastBody(), R"({"userId":"ann","name":"test",)" + shared + "}");
    EXPECT_EQ(*Wait(MapBuilder::UpdateMap("ann", 77, map.PathData(), map.InitData(), map.SelectPosition())),
              77);
    EXPECT_EQ(lastBody(), R"({"userId":"ann","mapId":77,)" + shared + R"(,"selectPosition":")" +
                              Base64::Encode(WireText::BytesOf(R"([["3,-2","north",<0382>]])")) + "\"}");

    // An empty list succeeds with a count of 0.
    EXPECT_EQ(*Wait(MapBuilder::PointMap("77", 4, {})), 0);
    EXPECT_EQ(*Wait(MapBuilder::PointMap("77", 4, {{1, 0}, {1, 1}})), 2);
    EXPECT_EQ(lastBody(), R"({"type":"roadblock","minX":0,"minY":0,"maxX":0,"maxY":0,)"
                          R"("list":[{"position":"1,0","key":4},{"position":"1,1","key":4}]})");
    // The blocked cell (1, 0) forces a detour through y = -1. The path leaves out the start and
    // includes the goal.
    EXPECT_THAT(Wait(MapBuilder::PathMap("77", {0, 0}, {2, 0})).value(),
                ElementsAre(Vec2i{0, -1}, Vec2i{1, -1}, Vec2i{2, -1}, Vec2i{2, 0}));
    // The goal is blocked itself, which is a successful answer with an empty path rather than an
    // error.
    EXPECT_THAT(Wait(MapBuilder::PathMap("77", {0, 0}, {1, 1})).value(), ElementsAre());

    EXPECT_FALSE(Wait(MapBuilder::PointMap("77?x", 4, {}))) << "that is another map, not a query";
    EXPECT_FALSE(Wait(MapBuilder::PathMap("78", {0, 0}, {2, 0})));
}
