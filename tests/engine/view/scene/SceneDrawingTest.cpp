#include "engine/view/scene/SceneDrawing.h"

#include "engine/view/ViewContent.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/scene/LineRenderer.h"
#include "engine/view/scene/MeshRenderer.h"
#include "engine/view/scene/SpriteRenderer.h"
#include "tests/engine/tree/Recorder.h"
#include "tests/engine/view/TestWindow.h"

namespace {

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
        plate.reset(static_cast<Mesh*>((*read).release()));
        plate->normals.clear();
        plate->Apply();
    }
    MeshRenderer* AddPlate(Vec3f position, Color color)
    {
        SceneObject* object = SceneObject::New("plate");
        object->SetPosition(position);
        auto* renderer = object->Add<MeshRenderer>();
        renderer->mesh = plate.get();
        renderer->OwnMaterial()->SetColor(color);
        return renderer;
    }
    static Picture Shoot()
    {
        TestPainter().BeginFrame(testSize, {1, 1}, false);
        SceneDrawing::Draw(TestPainter());
        return TestPainter().ReadPicture();
    }

    Camera* camera = nullptr;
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
    EXPECT_NEAR(shown.z, 10, 1e-3f);
}

TEST_F(SceneDrawingTest, CamerasDrawOnTopInTheirOrder)
{
    AddPlate({0, 0, 0}, {1, 0, 0, 1});
    AddPlate({2, 0, 0}, {0, 1, 0, 1})->Object().SetLayer(7);
    camera->layers = 1 << 0;
    auto* over = SceneObject::New("over")->Add<Camera>();
    over->Object().SetPosition({0, 0, -10});
    over->orthographic = true;
    over->orthographicSize = 24;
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
    sprite.pixelsPerUnit = 0.5f;
    auto* renderer = SceneObject::New("sprite")->Add<SpriteRenderer>();
    renderer->sprite = &sprite;
    renderer->color = {1, 1, 0, 1};

    auto* line = SceneObject::New("line")->Add<LineRenderer>();
    line->startWidth = line->endWidth = 2;
    line->startColor = line->endColor = {0, 1, 1, 1};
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
    Material* own = one->OwnMaterial();
    own->SetColor({1, 0, 0, 1});
    EXPECT_EQ(one->OwnMaterial(), own);
    EXPECT_EQ(other->SharedMaterial()->GetColor(), Color());
    one->SetMaterials({own, &shared});
    EXPECT_EQ(one->SharedMaterial(0), own);
}
