/*
 * Draws small scenes through an orthographic camera and compares single pixels, or collects a
 * SceneView and looks at the vertices and runs in it. The fixture's camera stands at z = -10 with
 * a half height of 24, so one unit is one pixel and world (x, y) falls on pixel (32 + x, 24 + y);
 * the expected positions rest on that. Objects must be set up before Shoot or Collect, since both
 * take the scene as it stands at the call. The last test needs no scene and checks how the fog's
 * window maps to pixels.
 */
#include "engine/view/scene/SceneDrawing.h"

#include "engine/view/ViewContent.h"
#include "engine/view/fog/FogOfWar.h"
#include "engine/view/renderers/ArrowRenderer.h"
#include "engine/view/renderers/LineRenderer.h"
#include "engine/view/renderers/MeshRenderer.h"
#include "engine/view/renderers/SpriteRenderer.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/scene/MeshBatch.h"
#include "tests/engine/tree/Recorder.h"
#include "tests/engine/view/TestWindow.h"

namespace {

// Pixels hold alpha in the highest byte and red in the lowest: red is 0xFF0000FF and blue
// 0xFFFF0000.
constexpr uint32_t black = 0xFF000000;

class SceneDrawingTest : public TreeTest
{
protected:
    void SetUp() override
    {
        TreeTest::SetUp();
        SceneObject* object = SceneObject::New("camera");
        object->SetPosition({0, 0, -10});
        camera = object->Add<Camera>();
        camera->orthographic = true;
        camera->orthographicSize = 24;
        camera->sky = {{0, 0, 0, 1}};
        auto read = ViewContent::ReadMesh(
            "plate", R"({"solids": [{"face": [[-4,-4,0], [-4,4,0], [4,4,0], [4,-4,0]]}]})");
        // The reader's result is released into the fixture's pointer, which owns the mesh from
        // here on.
        plate.reset(static_cast<Mesh*>((*read).release()));
        plate->normals.clear();
        plate->Apply();
    }
    // Puts up a plate 8 units wide and high around the position. The mesh is shared by the plates,
    // but the colour goes into the renderer's own material, so that one plate's colour doesn't
    // reach the next.
    MeshRenderer* AddPlate(Vec3f position, Color color)
    {
        SceneObject* object = SceneObject::New("plate");
        object->SetPosition(position);
        auto* renderer = object->Add<MeshRenderer>();
        renderer->mesh = plate.get();
        renderer->OwnMaterial()->SetColor(color);
        return renderer;
    }
    // From above, ground (x, z) falls on pixel (32 + x, 24 + z).
    void LookDown() { camera->Object().SetPlace({0, 10, 0}, FromEuler({90, 0, 0})); }
    // Gathers what the renderers would show without painting it, so that vertices and runs can be
    // counted. Begin has to come first, as it gives the view the lens the renderers are shown to,
    // and Finish closes it before it is read.
    SceneView Collect() const
    {
        SceneView view;
        view.Begin(camera->GetLens());
        for (Renderer* renderer : Renderer::All())
            renderer->Show(view);
        view.Finish();
        return view;
    }
    // Paints one frame with the cameras of the scene and reads it back. Being a fresh frame, it
    // shows nothing of an earlier call.
    static Picture Shoot()
    {
        TestPainter().BeginFrame(testSize, {1, 1}, false);
        SceneDrawing::Draw(TestPainter());
        return TestPainter().ReadPicture();
    }

    Camera* camera = nullptr;
    // The renderers hold a bare pointer to this mesh, so it must outlive their last drawing.
    std::unique_ptr<Mesh> plate;
};

}

TEST_F(SceneDrawingTest, ShowsWhatIsActiveOnTheCamerasLayers)
{
    TestPainter();
    MeshRenderer* red = AddPlate({-20, 0, 0}, {1, 0, 0, 1});
    MeshRenderer* green = AddPlate({0, 0, 0}, {0, 1, 0, 1});
    MeshRenderer* blue = AddPlate({20, 0, 0}, {0, 0, 1, 1});
    Picture picture = Shoot();
    EXPECT_EQ(picture.At(12, 24), 0xFF0000FF);
    EXPECT_EQ(picture.At(32, 24), 0xFF00FF00);
    EXPECT_EQ(picture.At(52, 24), 0xFFFF0000);

    // Three ways to vanish from the old place: switched off, on a layer the camera doesn't show,
    // and moved. 16 units up takes the blue plate from row 24 to row 40.
    red->Object().SetActive(false);
    green->Object().SetLayer(5);
    blue->Object().SetPosition({20, 16, 0});
    picture = Shoot();
    EXPECT_EQ(picture.At(12, 24), black);
    EXPECT_EQ(picture.At(32, 24), black);
    EXPECT_EQ(picture.At(52, 24), black);
    EXPECT_EQ(picture.At(52, 40), 0xFFFF0000);

    const Vec3f shown = camera->WorldToScreen(blue->Object().Position());
    EXPECT_NEAR(shown.x, 52, 1e-3f);
    EXPECT_NEAR(shown.y, 40, 1e-3f);
    // The third value is the distance from the camera: 0 - (-10) = 10.
    EXPECT_NEAR(shown.z, 10, 1e-3f);
}

TEST_F(SceneDrawingTest, CamerasDrawOnTopInTheirOrder)
{
    AddPlate({0, 0, 0}, {1, 0, 0, 1});
    // The plates overlap: red covers columns 28 to 35, green 30 to 37. Column 29 is therefore red
    // alone, while at 33 the order of the cameras decides.
    AddPlate({2, 0, 0}, {0, 1, 0, 1})->Object().SetLayer(7);
    camera->layers = 1 << 0;
    auto* over = SceneObject::New("over")->Add<Camera>();
    over->Object().SetPosition({0, 0, -10});
    over->orthographic = true;
    over->orthographicSize = 24;
    // Without a backdrop the second camera keeps what the first has drawn; otherwise the red at
    // column 29 would be gone.
    over->backdrop = Backdrop::None;
    over->layers = 1 << 7;
    over->order = 1;
    Picture picture = Shoot();
    EXPECT_EQ(picture.At(29, 24), 0xFF0000FF);
    EXPECT_EQ(picture.At(33, 24), 0xFF00FF00);
    over->enabled = false;
    EXPECT_EQ(Shoot().At(33, 24), 0xFF0000FF);
}

TEST_F(SceneDrawingTest, SpritesAndLinesFillTheirPixels)
{
    Texture texture(4, 2, TextureFormat::Rgba32);
    texture.Pixels() = std::vector<uint8_t>(32, 255);
    texture.Apply();
    Sprite sprite;
    sprite.texture = &texture;
    sprite.size = {4, 2};
    // Half a pixel per unit makes the 4 x 2 sprite 8 x 4 units, which is columns 28 to 35 and rows
    // 22 to 25. The points checked below lie just inside and just outside these edges.
    sprite.pixelsPerUnit = 0.5f;
    auto* renderer = SceneObject::New("sprite")->Add<SpriteRenderer>();
    renderer->sprite = &sprite;
    renderer->color = {1, 1, 0, 1};

    auto* line = SceneObject::New("line")->Add<LineRenderer>();
    line->startWidth = line->endWidth = 2;
    line->startColor = line->endColor = {0, 1, 1, 1};
    // Two units wide around y = 10, the line fills rows 33 and 34, from column 12 to 51.
    line->points = {{-20, 10, 0}, {0, 10, 0}, {20, 10, 0}};
    Picture picture = Shoot();
    for (const auto& [x, y, expected] : {std::tuple{28, 22, 0xFF00FFFF},
                                         {35, 25, 0xFF00FFFF},
                                         {27, 24, black},
                                         {36, 24, black},
                                         {32, 26, black},
                                         {12, 33, 0xFFFFFF00},
                                         {51, 34, 0xFFFFFF00},
                                         {52, 34, black},
                                         {30, 35, black},
                                         {30, 32, black}})
        EXPECT_EQ(picture.At(x, y), expected) << x << ", " << y;
    line->SetPointCount(0);
    EXPECT_EQ(Shoot().At(12, 33), black);
    // With no points left, index 0 is already out of range and is refused with an exception.
    EXPECT_THROW(line->SetPoint(0, {}), std::logic_error);
}

TEST_F(SceneDrawingTest, OwnMaterialsLeaveTheSharedOneAlone)
{
    Material shared;
    MeshRenderer* one = AddPlate({0, 0, 0}, {});
    MeshRenderer* other = AddPlate({0, 0, 0}, {});
    one->SetMaterial(&shared);
    other->SetMaterial(&shared);
    EXPECT_EQ(one->SharedMaterial(), &shared);
    // Asking for the own material parts this renderer from the shared one. Asking again must give
    // the same object, or colours set earlier would be lost.
    Material* own = one->OwnMaterial();
    own->SetColor({1, 0, 0, 1});
    EXPECT_EQ(one->OwnMaterial(), own);
    EXPECT_EQ(other->SharedMaterial()->GetColor(), Color());
    one->SetMaterials({own, &shared});
    EXPECT_EQ(one->SharedMaterial(0), own);
}

TEST_F(SceneDrawingTest, AFlatLineLiesOnTheGroundInItsMaterialsColoursAndIsCulled)
{
    auto* line = SceneObject::New("line")->Add<LineRenderer>();
    line->points = {{-5, 1, 0}, {5, 1, 0}};
    line->startWidth = line->endWidth = 2;
    // A flat line spreads its width along z instead of up the screen, so its four corners keep y =
    // 1 and lie at z = -1 and 1. The material's main colour tints the start and Color2 the end.
    line->flat = true;
    line->OwnMaterial()->SetColor({1, 0, 0, 1});
    line->OwnMaterial()->SetColor("Color2", {0, 1, 0, 1});
    const SceneView view = Collect();
    ASSERT_EQ(view.LooseVertices().size(), 4u);
    for (const LooseVertex& corner : view.LooseVertices())
    {
        EXPECT_FLOAT_EQ(corner.position.y, 1);
        EXPECT_FLOAT_EQ(std::abs(corner.position.z), 1);
        EXPECT_EQ(corner.color, corner.position.x < 0 ? 0xFF0000FF : 0xFF00FF00);
    }
    // Far to the right of the view, the line must not leave a run behind.
    line->points = {{500, 1, 0}, {505, 1, 0}};
    EXPECT_TRUE(Collect().Runs().empty());
}

TEST_F(SceneDrawingTest, AnArrowArchesBetweenItsEnds)
{
    auto* arrow = SceneObject::New("arrow")->Add<ArrowRenderer>();
    arrow->startWidth = arrow->endWidth = 3;
    // Before Set has given it ends, an arrow shows nothing.
    EXPECT_TRUE(Collect().Runs().empty());
    arrow->Set({-20, 0, 0}, {20, 0, 0});
    const Picture picture = Shoot();
    // The ends are 40 units apart and the middle of the arch stands about 8 above them, so the
    // straight way between them stays black.
    EXPECT_EQ(picture.At(32, 24 + 8), ~0u);
    EXPECT_EQ(picture.At(32, 24), black);
}

TEST_F(SceneDrawingTest, ABatchLooksLikeItsMembersAndLeavesOutFarPatches)
{
    SceneObject* root = SceneObject::New("still");
    // The row runs from x = -20 to 370 in two alternating colours, and the view ends near x = 32.
    for (int i = 0; i < 40; i++)
        AddPlate({float(i) * 10 - 20, 0, 0}, {1, float(i % 2), 0, 1})->Object().SetParent(root);
    const Picture before = Shoot();
    auto* batch = root->Add<MeshBatch>();
    batch->patchSize = 20;
    batch->Merge(*root);
    // Switching the root off and on must not bring the merged plates' renderers back beside the
    // batch.
    root->SetActive(false);
    root->SetActive(true);
    EXPECT_EQ(Renderer::All().size(), 1u);
    EXPECT_EQ(Shoot().pixels, before.pixels);
    // Patches of 20 units would give about twenty along the row, so a count this low shows that
    // the far ones are left out.
    EXPECT_LE(Collect().Runs().size(), 4u);
}

TEST_F(SceneDrawingTest, FogCoversWhatTheShownTeamDoesNotSee)
{
    LookDown();
    camera->sky = {{1, 1, 1, 1}};
    SceneObject* fog = SceneObject::New("fog");
    auto* team = fog->Add<FogOfWarTeam>();
    // The fog's window reaches 20 units to each side of its centre, so x = 30 lies beyond it.
    // Without fading, a single frame shows the final state.
    team->size = 40;
    team->fadeTime = 0;
    fog->Add<FogOfWarVolume>()->color = {0, 0, 0, 1};
    for (const int32_t side : {0, 1})
    {
        auto* unit = SceneObject::New("unit")->Add<FogOfWarUnit>();
        unit->Object().SetPosition({side ? -10.0f : 10.0f, 0, 8});
        unit->team = side;
        unit->radius = 6;
    }
    // The sky is white and the fog black, so a pure white pixel is ground without fog.
    const auto seen = [](int x, int z) { return Shoot().At(32 + x, 24 + z) == ~0u; };
    EXPECT_TRUE(seen(10, 8));
    EXPECT_FALSE(seen(10, -8));
    EXPECT_FALSE(seen(-10, 8));
    EXPECT_FALSE(seen(30, 0)) << "beyond the window";
    // The window now spans -15 to 25. What the unit sees must stay at its place in the world and
    // not shift along.
    team->SetOffset({5, 5});
    EXPECT_TRUE(seen(10, 8));
    team->show = true;
    EXPECT_TRUE(seen(-10, 8));
    team->closeFog = true;
    EXPECT_TRUE(seen(30, 0));
}

TEST(FogMap, MapsItsWindowToPixelsAndKeepsShapesInside)
{
    const FogMap map{.size = 100, .offset = {50, 50}, .pixelSize = 1.28f};
    // The window spans 0 to 100 and lands on pixels 0 to 127: its right edge is 127 and its middle
    // 63.5.
    const Vec2f right = FogConversion::WorldToFog({100, 50}, map.offset, map.resolution, map.size);
    EXPECT_NEAR(right.x, 127, 0.01);
    EXPECT_NEAR(right.y, 63.5, 0.01);
    for (const bool byCells : {false, true})
    {
        const FogDrawInfo info(map, {.eyePosition = {99, 0, 1}, .radius = {10, 10}, .byCells = byCells});
        // The circle would reach from x = 89 to 109 and from y = -9 to 11. It is cut at the
        // window's edges, while its left side stays at 89 / 100 * 127, about 113.
        EXPECT_EQ(std::tuple(info.xMax, info.yMin), std::tuple(127, 0));
        EXPECT_NEAR(info.xMin, 113, 1);
    }
    // Looking along x, "ahead" is x.
    const FogDrawInfo turned(map, {.eyePosition = {50, 0, 50}, .forward = {1, 0}, .offset = {0, 50}});
    // 50 units ahead of x = 50 is 100, the window's edge.
    EXPECT_NEAR(turned.fogCenterPos.x, 127, 0.01);
}
