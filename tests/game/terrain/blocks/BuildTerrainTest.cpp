/*
 * Drives the terrain editor with made-up templates, through direct calls and through simulated
 * mouse strokes, and checks what ends up on the map. Open makes a map, With chooses the template
 * for the edits that follow, and Drag plays a whole stroke from press to release. The map's
 * lookup, the block lists of the terrains and the scene tree describe the same blocks three times
 * over, so ExpectAgreement compares them after edits. The remaining tests pin down shapes, angles,
 * items, patches and fills with small examples.
 */
#include "game/terrain/blocks/BuildTerrain.h"

#include "engine/tree/Classes.h"
#include "engine/view/input/InputEvent.h"
#include "framework/core/hex/HexCube.h"
#include "game/terrain/TerrainContent.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/blocks/BuildCover.h"
#include "game/terrain/blocks/BuildItem.h"
#include "tests/support/EntityScene.h"
#include "tests/support/TestAssets.h"

using namespace Qel;
using testing::AllOf, testing::Contains, testing::Ge, testing::IsEmpty, testing::Le, testing::Not;
using testing::Pair, testing::SizeIs, testing::UnorderedElementsAreArray;

namespace {

// Builds the templates as JSON text in memory, so the tests need no asset files and the numbers
// they expect can be read here.
std::vector<PackEntry> MadeUpTemplates()
{
    std::vector<PackEntry> entries;
    // Wraps the fields of one component into a whole template: add("hut", "BuildItem", "\"angle\":
    // 90") becomes {"name": "hut", "components": [{"BuildItem": {"angle": 90}}], "children": []}.
    const auto add = [&](const std::string& name, const std::string& type, const std::string& fields,
                         const std::string& children = "") {
        entries.push_back({name, AssetKind::Template,
                           R"({"name": ")" + name + R"(", "components": [{")" + type + R"(": {)" + fields +
                               R"(}}], "children": [)" + children + "]}"});
    };
    // Starts with a field of its own so that each family, and later the fields of each block, can
    // be appended with a leading comma. Every family names the same model, so the tests tell
    // shapes apart by type and angle.
    std::string models = R"("allowCover": true)";
    for (const std::string family :
         {"all", "center", "wall", "inWall", "outWall", "one", "two", "three", "four", "five", "between",
          "betweenTwo", "betweenThree", "betweenFour", "betweenLeft", "betweenRight", "betweenCenter"})
        models += ", \"" + family + "\": \"model\"";
    entries.push_back({"model", AssetKind::Template, "{}"});
    add("grass", "BuildBlock", models + R"(, "key": "Grass")");
    // The two angles differ so that each one shows in the sum that HexBlocksFollowTheirNeighbours
    // expects.
    add("road", "BuildBlock",
        models + R"(, "key": "Road", "road": true, "angle": 1, "moreAngle": {"one": 10})");
    add("hill", "BuildBlock", models + R"(, "key": "Hill", "auto": true)");
    add("mill", "BuildBlock", models + R"(, "key": "Mill", "rotate": true, "angle": 1)");
    // Shares the key of "grass" but is simple, so the two templates can be tested as neighbours of
    // one kind.
    add("plain", "BuildBlock", models + R"(, "key": "Grass", "simple": true)");
    add("empty", "BuildBlock", R"("empty": true, "allowCover": true)");
    add("path", "BuildCover",
        R"("road": true, "zero": "model", "one": "model", "two": "model", "three": "model")");
    // The upper bound is exclusive: the test accepts two to four objects.
    add("weeds", "BuildCover",
        R"("scatter": true, "isArea": true, "scatterMin": 2, "scatterMax": 5, "scatterObjs": ["model"])");
    add("hut", "BuildItem", R"("angle": 90)");
    // A range of 1 makes it cover its own cell and the six around it, seven in all.
    add("castle", "BuildItem", R"("range": 1)");
    // A child that uses the grass template and overrides nothing but its offset within the patch.
    const auto cell = [](const std::string& place) {
        return R"({"template": "grass", "components": [{"BuildBlock": {"localOffset": )" + place + "}}]}";
    };
    add("patch", "BuildTerrain", R"("hex": true, "sub": true)",
        cell("[0, 0]") + "," + cell("[0, 1]") + "," + cell("[1, 0]"));
    return entries;
}

class BuildTerrainTest : public EntityScene
{
protected:
    // Input is static, so a button still held when a test stops would otherwise reach the next
    // test.
    ~BuildTerrainTest() override { Input::Reset(); }

    // May be called several times in a test; map then refers to the newest terrain. Size, shape
    // and placeholder template are set before Init runs.
    void Open(int32_t x, int32_t y, bool hex = true)
    {
        TerrainContent::Register();
        map = SceneObject::New("Map")->Add<BuildTerrain>();
        map->x = x;
        map->y = y;
        map->hex = hex;
        map->EmptyBlock = Assets::Load<Template>("empty");
        map->Init();
    }
    // The choice stays in force for later calls on the map until With is called again.
    BuildTerrain& With(const char* name) const
    {
        map->SetAddAssets(Assets::Load<Template>(name));
        return *map;
    }
    void Paint(const char* name, std::initializer_list<Vec2i> cells) const
    {
        for (const Vec2i cell : cells)
            With(name).AddBlock(cell);
    }
    // Dereferences what GetBlock finds, so the cell must hold a block.
    BuildBlock& At(Vec2i cell) const { return *Ref<BuildBlock>(map->GetBlock(cell)); }
    // Returns the cells of the blocks that it handed out.
    static std::vector<Vec2i> RunSteps(Routine routine)
    {
        std::vector<Vec2i> cells;
        // Each step has to hand out a scene object with a BuildBlock on or below it. The loop ends
        // only when the routine does, so an endless walk would hang here.
        while (routine.Step())
            cells.push_back(
                routine.Current().Item().Get<Ref<SceneObject>>()->Find<BuildBlock>()->localOffset);
        return cells;
    }
    // Button 0 draws through Left and any other button goes through Right. With turned set,
    // Refresh is called at the last cell while the button is still down.
    void Drag(Vec2i from, Vec2i to, int button = 0, bool turned = false) const
    {
        Input::Feed({InputEvent::Kind::ButtonDown, button, {}, {}});
        Input::BeginFrame();
        map->Down(from);
        // The pointer starts on the pressed cell and goes round a corner: from {5, 5} to {6, 6} it
        // visits {5, 5}, {5, 6} and {6, 6}. On a straight vertical stroke the corner is the last
        // cell, which is then visited twice.
        for (const Vec2i cell : {from, Vec2i{from.x, to.y}, to})
            button == 0 ? map->Left(cell) : map->Right(cell);
        if (turned)
            map->Refresh(to);
        Input::Feed({InputEvent::Kind::ButtonUp, button, {}, {}});
        Input::BeginFrame();
        map->Up(to);
    }
    void ExpectAgreement() const;

    // Declared before map, so the templates are loaded first and outlive the reference to the
    // terrain.
    const TestAssets assets{MadeUpTemplates()};
    Ref<BuildTerrain> map;
};

// Map, lists and scene hold the same blocks; every cover and item is held by its blocks, and by no others.
void BuildTerrainTest::ExpectAgreement() const
{
    // The lists are counted here, the map's lookup further down; both must equal the number of
    // blocks in the scene. A block dropped from one place but left in another breaks one of the
    // equalities. An ASSERT leaves only this function, so a caller that loops has to test
    // HasFailure itself.
    size_t listed = 0, registered = 0;
    // A copy, so that the map itself can be added and checked in the same loop as its patches.
    std::vector<Ref<BuildTerrain>> terrains = map->subList;
    terrains.push_back(map);
    for (const Ref<BuildTerrain>& terrain : terrains)
        for (const Ref<BuildBlock>& block : terrain->blockList)
        {
            listed++;
            ASSERT_EQ(block->GetTerrain(), terrain.Get());
            // The main map also finds the blocks of patches. It knows those by lastOffset, since
            // their localOffset counts from the patch.
            ASSERT_EQ(map->GetBlock(terrain->sub ? block->lastOffset : block->localOffset), block.Get());
            ASSERT_LT(Distance(block->Object().Position(), map->FormatPosition(block->offset())), 0.01f);
            if (const BuildItem* item = block->GetItem())
                ASSERT_THAT(item->GetBlocks(), Contains(block));
        }
    map->ForEach([&](Vec2i, BuildBlock&) { registered++; });
    ASSERT_EQ(registered, listed);
    ASSERT_THAT(map->Object().FindBelow<BuildBlock>(), SizeIs(listed));
    // Checks the link from both ends, so a cover left behind by its block, or replaced on it, is
    // caught.
    for (const BuildCover* cover : map->Object().FindBelow<BuildCover>())
        ASSERT_TRUE(cover->GetBlock() && cover->GetBlock()->GetCover() == cover);
    for (const BuildItem* item : map->Object().FindBelow<BuildItem>())
    {
        ASSERT_THAT(item->GetBlocks(), SizeIs(item->range == 1 ? 7 : 1));
        for (const Ref<BuildBlock>& block : item->GetBlocks())
            ASSERT_TRUE(block && block->GetItem() == item);
    }
}

}

// Plays 3000 random edits and checks the agreement after each one. The fixed seed and the traced
// step number make a failure repeatable.
TEST_F(BuildTerrainTest, MapListsAndSceneAgreeAfterAnyEdits)
{
    Open(9, 9);
    SeededRandom random(1);
    // A map of width 9 runs from -4 to 4, so many strokes start, end or pass outside it.
    const auto cell = [&] { return Vec2i{random.Next(-8, 8), random.Next(-7, 7)}; };
    // The order matters: 0 to 2 are blocks, 3 and 4 covers, 5 and 6 items, and the rest patches,
    // as in the choice of mode below. The patch stands twice to be drawn twice as often.
    const char* names[] = {"grass", "road", "hill", "path", "weeds", "hut", "castle", "patch", "patch"};
    size_t mostSubs = 0;
    // Steps 0 to 199 remove in two strokes of ten, steps 200 to 399 in nine of ten, and so on in
    // turn. The loop stops at the first failure, because later steps would only repeat it.
    for (int step = 0; step < 3000 && !HasFailure(); step++)
    {
        SCOPED_TRACE(step);
        const int32_t kind = random.Next(9);
        kind < 3   ? map->BuildBlockMode()
        : kind < 5 ? map->BuildCoverMode()
        : kind < 7 ? map->SelectItemMode()
                   : map->SelectSubMode();
        With(names[kind]);
        // Time and again mostly removing, so that there is room for patches.
        const bool removes = random.Next(10) < (step / 200 % 2 == 0 ? 2 : 9);
        // Half of the removing strokes work in block mode, whatever kind of template has been
        // chosen.
        if (removes && random.Next(2) == 0)
            map->BuildBlockMode();
        const Vec2i from = cell(), to = cell();
        // The flag doubles as the button: false is 0 and draws, true is 1 and removes.
        Drag(from, to, removes, random.Next(3) == 0);
        if (random.Next(10) == 0)
            map->Clear(cell());
        if (random.Next(100) == 0)
            map->Merge();
        mostSubs = std::max(mostSubs, map->subList.size());
        RunFrames(1);
        ExpectAgreement();
    }
    // Guards the test itself: without several patches at once and many items, the agreement would
    // say little.
    EXPECT_GT(mostSubs, 2u);
    EXPECT_GT(map->itemIndex, 100);
}

TEST_F(BuildTerrainTest, AStrokeOnALargeMapTouchesOnlyTwoRings)
{
    Open(100, 100);
    EXPECT_THAT(RunSteps(With("mill").AutoFullBlock()), SizeIs(100 * 100));
    // A mill turns each time that it is refreshed.
    With("grass").AddBlock({7, 7});
    // Collects the cells whose block is no mill any more or has turned by more than half a degree;
    // one refresh turns a mill by about one degree. The fill leaves the mills unturned, so 19
    // cells of 10,000 are expected: the painted one, 6 around it and 12 around those.
    std::vector<Vec2i> touched;
    map->ForEach([&](Vec2i cell, BuildBlock& block) {
        if (block.key != "Mill" || ToEuler(block.Object().Rotation()).y > 0.5f)
            touched.push_back(cell);
    });
    EXPECT_THAT(touched, UnorderedElementsAreArray(HexCube::DistanceRange({7, 7}, 2)));
}

TEST_F(BuildTerrainTest, HexBlocksFollowTheirNeighbours)
{
    Open(20, 20);
    Paint("road", {{0, 0}, {0, 1}});
    // The second cell lies above the first, since y grows towards the top. One neighbour at the
    // top is "x....." in the table of pieces, which is One4 for a road.
    EXPECT_EQ(At({0, 0}).type(), BlockType::One4);
    // The road's own angle is 1, its "one" family adds 10, and the piece One4 adds 180.
    EXPECT_NEAR(At({0, 0}).GetAngle(), 1 + 10 + 180, 0.01f);
    // Painting also puts placeholders on the free cells around a block.
    EXPECT_TRUE(At({0, -1}).empty);
    map->RemoveBlock({0, 1});
    EXPECT_EQ(At({0, 0}).type(), BlockType::All);

    Paint("hill", {{6, 0}});
    EXPECT_EQ(At({6, 0}).type(), BlockType::Center);
    // The cell below the hill has the hill at its top and two more cells of the ring at its top
    // left and top right. That is the pattern "xx...x", hence Three4.
    EXPECT_EQ(At({6, -1}).type(), BlockType::Three4);
    Paint("plain", {{-6, 0}});
    // The second cell lies far outside the map of 20 by 20, so the stroke also covers a cell off
    // the map.
    Paint("grass", {{-6, -1}, {400, 0}});
    // Grass counts the plain block above it as its own kind because the keys are equal. The plain
    // block itself stays Center beside the grass.
    EXPECT_EQ(At({-6, -1}).type(), BlockType::Five4);
    EXPECT_EQ(At({-6, 0}).type(), BlockType::Center);
}

TEST_F(BuildTerrainTest, SquareBlocksBecomeWallsAndCorners)
{
    Open(20, 20, false);
    Paint("plain", {{0, 0}});
    // The names tell on which side of the middle block the cell lies. Angles grow clockwise: walls
    // start with 0 at the top, outer corners with 0 at the top right.
    const std::tuple<Vec2i, BlockType, float> cases[] = {
        {{-1, 0}, BlockType::WallLeft, 270},       {{1, 0}, BlockType::WallRight, 90},
        {{0, 1}, BlockType::WallTop, 0},           {{0, -1}, BlockType::WallBottom, 180},
        {{-1, -1}, BlockType::OutBottomLeft, 180}, {{1, -1}, BlockType::OutBottomRight, 90},
        {{-1, 1}, BlockType::OutTopLeft, 270},     {{1, 1}, BlockType::OutTopRight, 0}};
    for (const auto& [cell, type, angle] : cases)
    {
        With("grass").MakeBlock(cell)->Refresh();
        EXPECT_EQ(At(cell).type(), type);
        EXPECT_NEAR(At(cell).GetAngle(), angle, 0.01f);
        EXPECT_FALSE(At(cell).allow());
    }
    // Taking away the middle must take the eight walls and corners with it, since nothing is left
    // for them to border.
    map->RemoveBlock({0, 0});
    map->AutoRemoveBlock({0, 0});
    EXPECT_THAT(map->blockList, IsEmpty());
}

TEST_F(BuildTerrainTest, CoversJoinScatterAndOutliveTheirBlock)
{
    Open(20, 20, false);
    // Adds one more path cover and then looks at the one in the middle, whose shape depends on its
    // neighbours. The angle is that of the model below the cover, rounded to whole degrees.
    const auto shapeAfter = [&](Vec2i cell) {
        With("path").AddCover(cell);
        const BuildCover& cover = *At({0, 0}).GetCover();
        return std::pair(cover.type(), std::lround(ToEuler(cover.Object().Child(0)->Rotation()).y));
    };
    EXPECT_THAT(shapeAfter({0, 0}), Pair(CoverType::Zero, 0));
    EXPECT_THAT(shapeAfter({1, 0}), Pair(CoverType::Zero, 270));
    EXPECT_THAT(shapeAfter({0, 1}), Pair(CoverType::Two, 180));
    EXPECT_THAT(shapeAfter({0, -1}), Pair(CoverType::Three, 270));
    map->RemoveCover({1, 0});
    EXPECT_FALSE(map->HasBlock({1, 0})) << "the placeholder goes with its cover";

    map->BuildCoverMode();
    With("weeds");
    Drag({5, 5}, {6, 6});
    BuildCover* first = At({5, 5}).GetCover();
    EXPECT_THAT(first->Object().ChildCount(), AllOf(Ge(2u), Le(4u)));
    map->RemoveCover({6, 6});
    // The stroke put covers on three cells and one has been removed, so the first cover still
    // lists two.
    EXPECT_THAT(first->list, SizeIs(2));
    Paint("grass", {{5, 5}});
    EXPECT_EQ(At({5, 5}).GetCover(), first);

    // A temporary cover takes the place of the old one until Cancel brings that back or Confirm
    // keeps the new one. The second try still uses the path chosen here.
    With("path").AddTmpPlane({5, 5});
    map->Cancel();
    EXPECT_EQ(At({5, 5}).GetCover(), first);
    map->AddTmpPlane({5, 5});
    map->Confirm();
    EXPECT_TRUE(map->HasSamePlane({5, 5}));
}

TEST_F(BuildTerrainTest, ItemsKeepTheirCellsToThemselves)
{
    Open(20, 20);
    map->SelectItemMode();
    With("castle");
    // The castle follows the pointer, so cells it passed on the way must be free again at the end.
    Drag({8, 8}, {0, 0});
    const Ref<BuildItem> castle = map->GetItem({0, 0});
    EXPECT_THAT(map->blockList, SizeIs(7)) << "it leaves no placeholders behind";
    // Two castles need three cells between their centres; with centres two apart both would claim
    // {0, 1}.
    map->AddItem({0, 2});
    // For a grid 20 wide this is 9, the last column, so part of the castle would lie outside.
    map->AddItem({(map->GridSize().x - 1) / 2, 0});
    EXPECT_THAT(map->blockList, SizeIs(7)) << "neither on another item nor over the edge";

    With("hut");
    // The stroke ends on a cell of the castle, so the hut stays on {0, 4}, the last cell where it
    // fitted, and is still turned there.
    Drag({0, 4}, {0, 1}, 0, true);
    EXPECT_NEAR(Ref<BuildItem>(map->GetItem({0, 4}))->GetAngle(), 90, 0.01f);
    // New ground under one cell of the castle leaves the castle whole: its other cells still lead
    // to the same item.
    Paint("grass", {{0, 1}});
    EXPECT_EQ(map->GetItem({0, -1}), castle.Get());
    EXPECT_FALSE(map->GetItem({0, 2}));

    map->assetsList = {Assets::Load<Template>("castle")};
    map->FixItem();
    // FixItem puts a new item in place of the old one, so the old reference is empty although a
    // castle still stands there.
    EXPECT_FALSE(castle);
    RunFrames(1);
    ExpectAgreement();
    // Removing one cell of the castle removes the item with all seven, and the hut's block is what
    // remains.
    map->RemoveBlock({0, 1});
    EXPECT_THAT(map->blockList, SizeIs(1));
}

TEST_F(BuildTerrainTest, PatchesMoveTurnAndMergeWhereTheyAreSeen)
{
    Open(20, 20);
    map->SelectSubMode();
    With("patch");
    Drag({0, 0}, {0, 0});
    // Pressing on a patch picks it up, so this stroke moves and turns the first one instead of
    // adding another.
    Drag({0, 0}, {3, 3}, 0, true);
    EXPECT_FALSE(map->HasBlock({0, 0}));
    // A new patch that ends on the first one finds no room and does not stay.
    Drag({-5, 0}, {3, 3});
    EXPECT_THAT(map->subList, SizeIs(1));

    map->assetsList = {Assets::Load<Template>("patch")};
    map->FixSub();
    map->CheckSub();
    // The turn from the earlier stroke survives the exchange of the patch by FixSub.
    EXPECT_EQ(map->subList[0]->angle, 60);
    ExpectAgreement();
    map->Merge();
    RunFrames(1);
    // After merging, the map's own list holds the three blocks of the patch, and a single terrain
    // is left in the scene.
    EXPECT_THAT(map->blockList, SizeIs(3));
    EXPECT_THAT(map->Object().FindBelow<BuildTerrain>(), SizeIs(1));
    ExpectAgreement();
}

TEST_F(BuildTerrainTest, TheSameSeedScattersTheSamePatches)
{
    // Opens a fresh map for each run, so the second result cannot depend on patches from the
    // first.
    const auto scatter = [&] {
        Open(1100, 1100);
        map->randoms = {Assets::Load<Template>("patch"), Assets::Load<Template>("hut")};
        map->randomValue = 7;
        map->randomTotal = 5;
        Classes::Call(*map, "Random");
        RunFrames(10);
        std::vector<std::pair<Vec2i, int32_t>> places;
        for (const Ref<BuildTerrain>& patch : map->subList)
            if (patch->Object().Name() == "patch")
                places.emplace_back(patch->offset, patch->angle);
        return places;
    };
    const auto first = scatter();
    // Without this, two empty lists would pass as equal.
    EXPECT_THAT(first, SizeIs(6));
    EXPECT_EQ(scatter(), first);
}

TEST_F(BuildTerrainTest, TheFillsMakeOneBlockAStepAndEnd)
{
    Open(5, 4);
    const std::vector<Vec2i> filled = RunSteps(With("grass").AutoFullBlock());
    EXPECT_THAT(filled, SizeIs(20));
    // Width 5 gives columns -2 to 2 and height 4 gives rows -2 to 1, so an even side has its extra
    // cell on the negative side.
    EXPECT_EQ(filled.front(), (Vec2i{-2, -2}));
    EXPECT_EQ(filled.back(), (Vec2i{2, 1}));

    Open(20, 20);
    Paint("hill", {{0, 0}});
    // The hill itself gives the walk nothing to do, while the block at its rim does.
    EXPECT_THAT(RunSteps(map->AutoEdgeBlock(&At({0, 0}))), IsEmpty());
    EXPECT_THAT(RunSteps(map->AutoEdgeBlock(&At({0, 1}))), Not(IsEmpty()));

    // Among mixed blocks some walks go round and round.
    SeededRandom random(1);
    for (int round = 0; round < 20; round++)
    {
        Open(6, 6);
        // A radius of 8 reaches past every side of a map of 6 by 6, so each cell of the map has a
        // block and there is no gap for an edge block.
        for (const Vec2i cell : HexCube::DistanceRange({}, 8))
            With(random.Next(2) == 0 ? "grass" : "mill").MakeBlock(cell);
        for (const Ref<BuildBlock>& block : map->blockList)
            EXPECT_THAT(RunSteps(map->AutoEdgeBlock(block)), IsEmpty());
    }
}
