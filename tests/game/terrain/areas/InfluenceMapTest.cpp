#include "engine/tree/ObjectTree.h"
#include "framework/core/geometry/EngineTools.h"
#include "game/terrain/TerrainContent.h"
#include "game/terrain/areas/Forcemap.h"
#include "game/terrain/areas/Heatmap.h"
#include "tests/engine/view/TestWindow.h"

#include <gmock/gmock.h>

#include <cstring>
#include <list>

namespace {

class InfluenceMapTest : public testing::Test
{
protected:
    // Ends the scene after each test, so that no map object is carried into the next.
    ~InfluenceMapTest() override { ObjectTree::Get().EndScene(); }

    template <class Map>
    Map& Make()
    {
        TerrainContent::Register();
        SceneObject& object = *SceneObject::New("Map");
        Map& map = *object.Add<Map>();
        map.meshRenderer = object.Add<MeshRenderer>();
        return map;
    }
    Material* Paint(Color color, ImagePass pass = ImagePass::Plain)
    {
        Material& material = materials.emplace_back();
        material.SetColor(color);
        material.SetPass(pass);
        return &material;
    }
    // Counts the late frames until the mesh shows a new picture.
    static int Refresh(Qel::InfluenceMap& map, const Qel::InfluenceMap::Grid& grid)
    {
        // The texture on the mesh changes only when a refresh is complete, so comparing it with
        // the former one finds the end of the work.
        const auto shown = [&map] { return map.meshRenderer->OwnMaterial()->GetTexture("_MainTex"); };
        const Texture* before = shown();
        map.SetData(grid);
        int frames = 0;
        // The limit turns a map that never finishes into a wrong count instead of a hang.
        for (; frames < 99 && shown() == before; frames++)
            map.OnLateUpdate();
        return frames;
    }
    std::vector<uint32_t> Pixels(const Qel::InfluenceMap& map)
    {
        painter.ReadBack(*map.Result());
        std::vector<uint32_t> pixels(map.Result()->Pixels().size() / 4);
        // The bytes are red, green, blue, alpha, so on a little-endian machine a pixel reads as
        // 0xAABBGGRR and opaque red is 0xFF0000FF.
        std::memcpy(pixels.data(), map.Result()->Pixels().data(), pixels.size() * 4);
        // What is clear has no colour.
        std::ranges::replace_if(pixels, [](uint32_t pixel) { return pixel >> 24 == 0; }, 0u);
        return pixels;
    }

    Painter& painter = TestPainter();
    // A list, as the maps hold pointers to the materials and a vector would move them when it
    // grows.
    std::list<Material> materials;
};

}

TEST_F(InfluenceMapTest, EachSideHasItsColourAfterThirteenFrames)
{
    auto& map = Make<Qel::Forcemap>();
    map.fource1 = Paint({1, 0, 0, 1});
    map.fource2 = Paint({0, 1, 0, 1});
    map.fource3 = Paint({0, 0, 1, 1});
    map.mergeMaterial = Paint({}, ImagePass::Merge);
    EXPECT_TRUE(map.NeedRefresh());
    EXPECT_THROW(map.SetData({}), std::logic_error);
    // The columns differ in length, so the grid has no clear height and is refused like the empty
    // one.
    EXPECT_THROW(map.SetData({{1, 2}, {1}}), std::logic_error);

    EXPECT_EQ(Refresh(map, {{1, 0}, {2, 4}, {3, 1}}), 13);
    // The outer index of the grid is the column, and pixels run row by row: 1, 2, 3 and then 0, 4,
    // 1. Neither 0 nor 4 is one of the three sides, so both stay clear.
    EXPECT_THAT(Pixels(map), testing::ElementsAre(0xFF0000FF, 0xFF00FF00, 0xFFFF0000, 0, 0, 0xFF0000FF));
    EXPECT_FALSE(map.NeedRefresh());

    // The previews: pictures laid over each other, and the last refresh once more.
    Texture below(3, 2, TextureFormat::Rgba32), above(3, 2, TextureFormat::Rgba32);
    std::ranges::fill(below.Pixels(), 255);
    // Only the first pixel of the upper picture has any alpha.
    above.Pixels()[0] = above.Pixels()[3] = 9;
    const std::vector<uint8_t> merged = map.Merge(std::array<const Texture*, 2>{&below, &above})->Pixels();
    // Where the upper picture is not clear it replaces the lower one, even with an alpha of 9,
    // without mixing. Elsewhere the lower one shows through.
    EXPECT_EQ(std::pair(merged[0], merged[4]), std::pair(uint8_t{9}, uint8_t{255}));
    EXPECT_EQ(map.MockData(below, 1).size(), 6u);
    map.spriteRenderer = map.Object().Add<SpriteRenderer>();
    map.SetSize(30, 20);
    map.Mock();
    EXPECT_FLOAT_EQ(map.spriteRenderer->Object().LocalScale().x, 30);

    // Another size, with the blur: the sides run into each other.
    map.times = 4;
    map.lowPixel = 0;
    map.blurRadius = 2;
    map.blurTimes = 1;
    map.blurMaterial = Paint({}, ImagePass::Blur);
    EXPECT_EQ(Refresh(map, {{1}, {2}}), 13);
    // Each cell becomes 4 * 4 pixels, so two columns of one cell give 8 * 4.
    ASSERT_EQ(Pixels(map).size(), 8u * 4);
    // Pixel 3 is the last of the first cell in its row, right beside the second cell. After the
    // blur it must still be more red than green, but clearly have some of both.
    const uint32_t border = Pixels(map)[3];
    EXPECT_GT(border & 0xFF, border >> 8 & 0xFF);
    EXPECT_GT(border >> 8 & 0xFF, 40u);
}

TEST_F(InfluenceMapTest, HeatIsColouredAfterEightFrames)
{
    auto& map = Make<Qel::Heatmap>();
    map.heatmapMaterial = Paint({1, 0, 0, 1}, ImagePass::Heat);
    map.heatmapMaterial->SetColor("_Color2", {0, 0, 0, 1});
    EXPECT_EQ(Refresh(map, {{0}, {50}, {100}, {101}}), 8);
    EXPECT_THAT(Pixels(map), testing::ElementsAre(0xFF000000, 0xFF00007F, 0xFF0000FE, 0xFF000001));
    EXPECT_EQ(map.MockData(*map.Result()).size(), 4u);
}

TEST_F(InfluenceMapTest, APictureIsTheSameAfterItsWayThroughTheGraphicsCard)
{
    std::unique_ptr<Texture> picture, back;
    std::unique_ptr<RenderTexture> target;
    Qel::EngineTools::SetupTexture2D(2, 3, picture, TextureFormat::Rgba32);
    // Alpha is full so that no colour is lost on the way, and the highest other value, 22 * 10 =
    // 220, still fits in a byte.
    for (size_t i = 0; i < picture->Pixels().size(); i++)
        picture->Pixels()[i] = i % 4 == 3 ? 255 : uint8_t(i * 10);
    picture->Apply();
    Qel::EngineTools::ToRenderTexture(painter, *picture, target);
    Qel::EngineTools::ToTexture2D(painter, *target, back);
    // Equal bytes also show that the rows are not turned upside down.
    EXPECT_EQ(back->Pixels(), picture->Pixels());
}
