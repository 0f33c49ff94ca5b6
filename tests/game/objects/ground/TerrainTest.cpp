/*
 * Checks the ground: streaming of blocks, build progress, turned items and the navigation mesh
 * made from terrain pieces. Pieces hand out their meshes as sources, a build turns these into one
 * walkable surface, and the service answers path and ray questions on it. The service, the block
 * manager and the mesh are shared, so what a test registers there reaches beyond its own objects.
 * Changes of the sources are built by a worker while frames run, so they show after a delay.
 */
#include "engine/world/navigation/NavMesh.h"
#include "game/mapdata/blocks/BlockManager.h"
#include "game/objects/ground/TerrainItem.h"
#include "game/objects/ground/TerrainMesh.h"
#include "game/objects/ground/TerrainService.h"
#include "game/objects/space/StatusService.h"
#include "tests/game/objects/WalledGround.h"

#include <thread>

namespace Qel { namespace {

struct StreamedTerrain : TerrainBase
{
    void OnAddBlock(const Block&) override { (*added)++; }
    void OnKeep(const Block&) override { kept++; }
    // Points to a counter of the test, which is still read after the terrain is destroyed. It must
    // be set before the first block arrives.
    int* added = nullptr;
    int kept = 0;
};

using TerrainTest = ObjectScene;
using NavigationTest = WalledGround;

TEST_F(TerrainTest, StreamsBlocksFromLevelOneOnAndUntilItEnds)
{
    int added = 0;
    auto& terrain = *SceneObject::New("Terrain")->Add<StreamedTerrain>();
    terrain.added = &added;
    terrain.Create();
    // The second call must not register the terrain again, or blocks would be counted twice below.
    terrain.Create();
    terrain.InitCenter({});
    EXPECT_EQ(added, 0);
    terrain.ChangeLevel(2);
    EXPECT_EQ(BlockTools::SyncManager().Gap, Vec2i(12, 12));
    EXPECT_EQ(added, 9);
    terrain.kept = 0;
    terrain.UpdateCenter({3, 0, 3});
    terrain.UpdateCenter({3.01f, 0, 3});
    EXPECT_EQ(terrain.kept, 1);

    terrain.Object().Destroy();
    // Lets the destruction take effect before the manager moves far away; blocks added there must
    // no longer reach the terrain.
    Frame::Run();
    BlockTools::SyncManager().UpdateCenter({500, 0, 500});
    EXPECT_EQ(added, 9);
}

TEST_F(TerrainTest, ReportsProgressAndGivesUpOnAFullMap)
{
    const auto service = TerrainService::single();
    service->CreateTerrain(4, 4, 1, 0, SceneObject::New("Terrain")->Add<TerrainBase>());
    service->terrain->BuildProcess(99);
    EXPECT_EQ(StatusService::single()->mapProcess, 99);
    EXPECT_FALSE(StatusService::single()->mapEnd);
    service->terrain->BuildProcess(100);
    EXPECT_TRUE(StatusService::single()->mapEnd);

    service->ApplyPoint({1, 0, 0});
    EXPECT_FALSE(service->IsCollisionRange({2.01f, 0, 0}));
    service->GetBirthPoint();
    EXPECT_EQ(log.Count("No free birth point"), 1u);
    service->ReleasePoint({1, 0, 0});
    EXPECT_FALSE(service->IsCollisionRange({}));
}

TEST_F(TerrainTest, AnItemTurnsWithItsParts)
{
    TerrainItem& item = *SceneObject::New("Item")->Add<TerrainItem>();
    item.infos = {{.offset = {}, .info = {2, 0, 3}, .point = {1, 0, 0.5}}};
    item.SetOri(2);
    // Orientations wrap after four quarter turns: 2 + 3 gives 1, which faces along x.
    item.AddOri(3);
    EXPECT_THAT((item.Object().Rotation() * Vec3f{0, 0, 1}), IsAt(1, 0, 0));
    // Opposite parents add up to minus the footprint: rows 0 and 2 to (-3, -2), rows 1 and 3 to
    // (-2, -3), the sides swapped.
    const Vec3f offsets[] = {{-2.5, 0, -1}, {-1, 0, -0.5}, {-0.5, 0, -1}, {-1, 0, -2.5}};
    for (int32_t parent = 0; parent < 4; parent++)
        EXPECT_THAT(item.getItemInfos(parent)[0].offset, IsWithin(0, offsets[parent])) << parent;
}

TEST_F(TerrainTest, FlatPiecesMakeAMeshWhereTheTerrainStands)
{
    struct TiledTerrain : TerrainBase
    {
        std::optional<std::vector<NavSource>> MakeNavMeshSources() override
        {
            std::vector<NavSource> sources;
            for (TerrainMesh* piece : Object().FindBelow<TerrainMesh>())
                sources.push_back(piece->GetNavMesh());
            return sources;
        }
    };
    auto& terrain = *SceneObject::New("Terrain")->Add<TiledTerrain>();
    terrain.BuildNav();
    EXPECT_FALSE(NavMesh::NearestPoint({}, 5)) << "it has no pieces";
    // The turn takes local z to x and local x to -z, so the 3 by 10 pieces cover x from 100 to 109
    // and z from 0 to -2. A build that ignored the terrain's place would leave the path below
    // without ground.
    terrain.Object().SetPlace({100, 3, 0}, FromEuler({0, 90, 0}));
    for (int i = 0; i < 30; i++)
    {
        SceneObject* piece = SceneObject::New("Piece", &terrain.Object());
        piece->SetLocalPosition({float(i % 3), 0, float(i / 3)});
        piece->Add<TerrainMesh>()->grid = true;
    }
    terrain.BuildNav();
    const auto path = TerrainService::FindPosition({101, 3, -1}, {108, 3, -1});
    ASSERT_TRUE(path);
    // A path leaves out its start, so a straight one is just the end point.
    EXPECT_THAT(*path, testing::ElementsAre(IsWithin(0.01f, Vec3f{108, 3, -1})));
    terrain.Object().DestroyNow();
    EXPECT_FALSE(TerrainService::FindPosition({101, 3, -1}, {108, 3, -1}));
}

TEST_F(TerrainTest, APieceIsTerrainForWalkersAndForHits)
{
    const std::unique_ptr<Mesh> cube = ModelTools::CreateMesh(1, 1, 1);
    SceneObject* rock = SceneObject::New("Rock");
    // The renderer gets a plain pointer, so `cube` has to outlive its use here.
    rock->Add<MeshRenderer>()->mesh = cube.get();
    TerrainMesh& piece = *rock->Add<TerrainMesh>();
    EXPECT_EQ(piece.GetNavMesh().mesh, cube.get());
    rock->SetPosition({3, 0, 0});
    EXPECT_THAT(TransformPoint(piece.UpdateNavMesh().transform, {}), IsAt(3, 0, 0));

    // Without an entity the call must do no harm; the one after the entity exists gives it the
    // terrain mark and the place.
    piece.MakeCollider();
    piece.entity = OwnedEntity::Create();
    piece.MakeCollider();
    EXPECT_TRUE(World().Has<TerrainData>(piece.entity));
    EXPECT_THAT(PlaceOf(piece.entity), IsAt(3, 0, 0));
}

TEST_F(NavigationTest, AnswersAlongTheSurface)
{
    // The mesh keeps half a unit from the wall.
    EXPECT_THAT(TerrainService::Raycast({-5, 0, 0}, {1, 0, 0}, 9), IsWithin(0.26f, Vec3f{-1, 0, 0}));
    // At z = 8 the way past the wall is open, and the ray goes its full 9 from -5 to 4.
    EXPECT_THAT(TerrainService::Raycast({-5, 0, 8}, {1, 0, 0}, 9), IsAt(4, 0, 8));
    std::vector<Vec3f> points = {{-1.5, 0, 0}, *NavMesh::NearestPoint({0.7f, 0, 0}, 1), {-5, 0, 0}};
    TerrainService::FixPaths(points, 1);
    // Points nearer than 1 to the edge of the mesh move inwards: the edges are at about -1 and 1,
    // which gives -2 and 2. The third point has room enough and stays.
    EXPECT_THAT(points, testing::ElementsAre(IsWithin(0.26f, Vec3f{-2, 0, 0}),
                                             IsWithin(0.26f, Vec3f{2, 0, 0}), IsAt(-5, 0, 0)));

    Vec3f direction = Normalised(Vec3f{1, 0, 1});
    const Vec3f slid = TerrainService::EdgePosition({-1.5, 0, -5}, direction, 1);
    EXPECT_GT(slid.z, -4);
    // The direction is changed in place: its z was 0.71 and is now nearly 1, along the wall.
    EXPECT_GT(direction.z, 0.9f);
}

TEST_F(NavigationTest, ARayClimbsASlopeToItsEdge)
{
    AddBox({40, 0, 0}, {20, 1, 20})->Object().SetLocalRotation(FromEuler({0, 0, 20}));
    terrain.BuildNav();
    // The ray is level, yet follows the surface up. The upper edge of the top is at 40 + 10 cos
    // 20° - 0.5 sin 20° = 49.2, less the half unit that the mesh keeps from edges.
    EXPECT_THAT(TerrainService::Raycast({33, -2, 0}, {1, 0, 0}, 30), IsWithin(0.3f, Vec3f{48.8f, 3.8f, 0}));
}

TEST_F(NavigationTest, TheLoopPicksUpAChangeOfTheSources)
{
    // A blocked goal still gives a path, which ends on the near side, so the end point tells
    // whether the way is open.
    const auto reaches = [] { return TerrainService::FindPosition({-5, 0, 0}, {5, 0, 0})->back().x > 4; };
    const auto runUntil = [&](bool wanted) {
        for (int i = 0; i < 60000 && reaches() != wanted; i++)
        {
            Frame::Run();
            // The worker needs real time, not just frames; the loop allows it at least a minute.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return reaches() == wanted;
    };
    TerrainService::single()->terrain = &terrain;
    terrain.UpdateNavMeshLoop();
    // Spans z from 5 to 10 and so closes the way round the wall.
    MeshRenderer& gate = *AddBox({0, 0.75, 7.5}, {1, 1.5, 5});
    TerrainService::single()->AddNavMesh(gate);
    // The old mesh keeps answering until the new one is ready.
    EXPECT_TRUE(reaches());
    EXPECT_TRUE(runUntil(false));
    TerrainService::single()->RemoveNavMesh(gate);
    EXPECT_TRUE(runUntil(true));

    // The scene ends while a worker builds.
    TerrainService::single()->AddNavMesh(gate);
    RunFrames(2);
}

}}
