/*
 * Loads the campaign maps through GridTerrain and checks what reaches the scene, the area service
 * and the session. Resources and settings are put in place before Render, which reads the files,
 * places the pieces as children and fills the block map. Later calls move the window of blocks or
 * change the zoom level, and the owner hears of progress through GridTerrain::Notice. Damaged
 * files have to be refused by Render before any piece exists.
 */
#include "engine/tree/assets/TextAsset.h"
#include "game/battlefield/ground/AreaService.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/mapdata/blocks/BlockManager.h"
#include "game/session/CenterManager.h"
#include "game/terrain/blocks/BuildData.h"
#include "tests/game/battlefield/LandTest.h"

#include <unordered_set>

using namespace Qel;
using testing::ElementsAre;

namespace {

class GridTerrainTest : public LandTest
{
};

// Keeps the order of the first two notices, since one must follow the other, but only the latest
// centre.
struct Owner : Referable, GridTerrain::Notice
{
    void TerrainInit(int32_t x, int32_t y) override { heard.push_back(Format("init {0} {1}", x, y)); }
    void TerrainFinish() override { heard.push_back("finish"); }
    void TerrainUpdate(Vec2f point) override { centre = point; }

    std::vector<std::string> heard;
    Vec2f centre;
};

}

TEST_F(GridTerrainTest, AllCampaignMapsLoadWithTheirSitesAndRoadsInAreas)
{
    for (int map = 1; map <= 12; map++)
    {
        SCOPED_TRACE(map);
        GridTerrain* terrain = MakeTerrain(map);
        terrain->Render();
        const auto& areas = AreaService::single()->Areas();
        const MapFile::CellLists roads = MapFile::ReadCells(terrain->rResource.Get());
        // Children of the terrain, areas and roads. The exact numbers for maps 1 and 12 show when
        // a piece or an entry gets lost in loading.
        const auto counts = std::tuple(terrain->Object().ChildCount(), areas.size(), roads.size());
        if (map == 1)
            EXPECT_THAT(counts, testing::FieldsAre(412, 6, 12));
        if (map == 12)
            EXPECT_THAT(counts, testing::FieldsAre(1554, 31, testing::_));

        std::unordered_set<Vec2i> inAreas, roadCells;
        for (const auto& [site, cells] : areas)
            inAreas.insert(cells.begin(), cells.end());
        for (const auto& cells : MapFile::ReadCells(terrain->aResource.Get()))
            roadCells.insert(cells.begin(), cells.end());
        for (const Vec2i site : SitesOf(*terrain))
        {
            EXPECT_TRUE(areas.contains(site));
            // The server shows what is in the window of blocks.
            terrain->InitCenter({float(site.x), 0, float(site.y)});
            terrain->blockMap->ForEach(
                [](Vec2i cell, const std::string& name) {
                    EXPECT_TRUE(name.empty() || BlockTools::SyncManager().Contains({cell.x, 0, cell.y}, 3));
                },
                true);
        }
        for (const auto& road : roads)
            for (const Vec2i cell : road)
                EXPECT_TRUE(inAreas.contains(cell) && roadCells.contains(cell) &&
                            terrain->blockMap->Has(cell, true));
        // Removes the pieces now, so that the next map starts without them.
        terrain->Object().DestroyNow();
    }
}

TEST_F(GridTerrainTest, PlacesPiecesAndReportsInTheSecondFrame)
{
    Owner owner;
    GridTerrain* terrain = MakeTerrain(1);
    // One entry: cell {3, 4}, piece 0 of bList, turned by 60 degrees. The checks below find each
    // of these numbers again in the placed piece.
    TextAsset blocks(MapFile::Write({{3, 4, 0, 60}}));
    terrain->bResource = &blocks;
    terrain->size = {2, 2, 2};
    terrain->Set(&owner);
    terrain->Render();

    const SceneObject& piece = *terrain->Object().Child(0);
    EXPECT_TRUE(Same(piece.Position(), HexShape::Centre({3, 4})));
    EXPECT_NEAR(ToEuler(piece.LocalRotation()).y, 60, 0.01);
    EXPECT_EQ(piece.LocalScale().x, 2);
    EXPECT_EQ(terrain->blockMap->Get({3, 4}, true), terrain->data->bList[0]->Root().Name());
    // The start is reported first and the end only after further frames, so an owner must not take
    // the first notice as a sign that all is done.
    Run(1);
    EXPECT_THAT(owner.heard, ElementsAre("init 24 15"));
    Run(3);
    EXPECT_THAT(owner.heard, ElementsAre("init 24 15", "finish"));

    terrain->UpdatePosition({40, 0, 0});
    // The reported centre may differ from the camera's position by up to one xg, so an exact
    // comparison would be too strict.
    EXPECT_NEAR(owner.centre.x, 40, terrain->xg);
}

TEST_F(GridTerrainTest, TheSceneServiceGetsTheCellsAndWhoseRoadTheyAre)
{
    GridTerrain* terrain = MakeTerrain(1);
    MakeCamera(*terrain);
    terrain->Render();
    const auto scene = BigGameService::single();
    const GridInfo& besideSite = *scene->Get({9, 2});
    EXPECT_TRUE(besideSite.road);
    // The cell beside the site names the site's own cell as the one it belongs to.
    EXPECT_EQ(besideSite.belong, (Vec2i{9, 3}));
    EXPECT_EQ(besideSite.view, 1u);
    EXPECT_FALSE(scene->Get({15, 8})->road);
    // A position without a cell gives null, so callers have to check before they read from it.
    EXPECT_FALSE(scene->Get({40, 0}));
}

TEST_F(GridTerrainTest, RefusesDamagedFilesBeforeAnythingIsPlaced)
{
    // Each case puts one damaged file in place of a good one. The first three begin with a valid
    // entry, so a loader that placed pieces while still reading would be caught with a child.
    // Among the faults are an entry that is too short, a piece number of 999 and a cell at the
    // limit of int32_t.
    const std::pair<Ref<TextAsset> GridTerrain::*, MapFile::Entries> cases[] = {
        {&GridTerrain::bResource, {{0, 0, 0, 0}, {1, 1, 0}}},
        {&GridTerrain::bResource, {{0, 0, 0, 0}, {1, 1, 999, 0}}},
        {&GridTerrain::bResource, {{0, 0, 0, 0}, {INT32_MAX, 1, 0, 0}}},
        {&GridTerrain::iResource, {{0, 0, -1, 0}}},
        {&GridTerrain::rResource, {{0, 0}}},
        {&GridTerrain::aResource, {{0, 0, 0, 40}}},
        {&GridTerrain::a1Resource, {{0, 0, 90, 0}}},
        {&GridTerrain::a2Resource, {{}}},
    };
    for (const auto& [field, entries] : cases)
    {
        TextAsset file(MapFile::Write(entries));
        // The message of the error begins with the name of the file, which tells which resource is
        // at fault.
        file.SetName("damaged");
        GridTerrain* terrain = MakeTerrain(1);
        terrain->*field = &file;
        EXPECT_THAT([&] { terrain->Render(); },
                    testing::ThrowsMessage<DataError>(testing::StartsWith("damaged: ")));
        EXPECT_EQ(terrain->Object().ChildCount(), 0u);
        EXPECT_EQ(terrain->Status(), GridTerrain::TerrainStatus::None);
    }
}

TEST_F(GridTerrainTest, FollowsTheZoomOneLevelAtATime)
{
    GridTerrain* terrain = MakeTerrain(1);
    terrain->levels = {1, 2, 4, 8};
    terrain->Render();
    const auto follow = [&](float zoom) {
        terrain->UpdateProcess(zoom);
        return std::pair(SystemInput::Get().level, int(terrain->level));
    };
    EXPECT_EQ(follow(0.2f), std::pair(1, 1));
    // The input level goes one step for each call: zoom 3.5 leads from 1 over 2 and 3 to 4. The
    // terrain takes the highest entry of levels that is not above it, so input level 3 still gives
    // 2.
    EXPECT_EQ(follow(3.5f), std::pair(2, 2));
    EXPECT_EQ(follow(3.5f), std::pair(3, 2));
    EXPECT_EQ(follow(3.5f), std::pair(4, 4));
    EXPECT_EQ(follow(4), std::pair(4, 4));
    terrain->CloseSync();
    // While sync is closed the terrain's level is 0, but the input level keeps following the zoom.
    // OpenSync then takes a step itself, from 3 to 2, and restores the terrain's level.
    EXPECT_EQ(follow(1), std::pair(3, 0));
    terrain->OpenSync();
    EXPECT_EQ(std::pair(SystemInput::Get().level, int(terrain->level)), std::pair(2, 2));
}

TEST_F(GridTerrainTest, AsksTheServerForItsViewLevelUnlessItIsLocal)
{
    const auto& session = MapData::Strategy::CenterManager::single();
    for (const bool local : {true, false})
    {
        GridTerrain* terrain = MakeTerrain(1);
        terrain->local = local;
        terrain->levels = {1, 2, 3};
        terrain->closeLevel = 3;
        // The order matters, as each step starts from the level that the one before has left.
        const std::function<void()> steps[] = {
            [&] { terrain->Render(); },         [&] { terrain->OpenDataSync(); },
            [&] { terrain->UpdateProcess(3); }, [&] { terrain->UpdateProcess(3); },
            [&] { terrain->UpdateProcess(2); }, [&] { terrain->CloseSync(); },
            [&] { terrain->OpenSync(); },       [&] { terrain->CloseDataSync(); }};
        std::string asked;
        for (const auto& step : steps)
        {
            step();
            asked += std::to_string(session.lastLevel);
        }
        // One digit for each step. Render asks for nothing, OpenDataSync for 1 and the first zoom
        // for 2; the next reaches closeLevel 3 and gives 0. Zooming back gives 2, CloseSync 0,
        // OpenSync 2 again and CloseDataSync 0. A local terrain leaves the session at 0
        // throughout.
        EXPECT_EQ(asked, local ? "00000000" : "01202020");
        terrain->Object().DestroyNow();
    }
}
