/*
 * Draws small scenes and interface lists with the real painter and compares the pixels read back.
 * The fixture opens a view with a black sky; a test adds meshes to it, and Shoot finishes the
 * view, draws it and returns the picture. Interface lists are drawn onto that picture afterwards,
 * so those tests call Shoot first. Other tests cover drawing into textures, copying through
 * materials and the pool of temporary textures.
 */
#include "engine/view/art/MeshBuilder.h"
#include "engine/view/art/TemporaryTexture.h"
#include "tests/engine/view/TestWindow.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>

namespace {

constexpr Vec2i size = testSize;
// Red is in the lowest byte, then green and blue, with alpha on top. That is why the tests shift
// by 8 for green and by 24 for alpha.
constexpr uint32_t black = 0xFF000000;
constexpr uint32_t red = 0xFF0000FF;
constexpr uint32_t green = 0xFF00FF00;

// A flat rectangle at z = 0, with the texture's (0, 0) at its bottom left corner and (1, 1) at its
// top right. Its 4 vertices and 6 indices matter to the test that joins two plates.
std::unique_ptr<Mesh> Plate(float left, float bottom, float right, float top)
{
    auto mesh = std::make_unique<Mesh>();
    mesh->vertices = {{left, bottom, 0}, {left, top, 0}, {right, top, 0}, {right, bottom, 0}};
    mesh->uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    mesh->indices = {0, 1, 2, 2, 3, 0};
    mesh->Apply();
    return mesh;
}

Mat4 At(Vec3f position)
{
    return Placement(position, Quat(), {1, 1, 1});
}

struct Paint : Material
{
    explicit Paint(Color color, BlendMode mode = BlendMode::Opaque)
    {
        SetColor(color);
        SetBlendMode(mode);
    }
};

class PainterTest : public testing::Test
{
protected:
    void SetUp() override
    {
        view.Begin(PixelLens());
        view.sky = {{0, 0, 0, 1}};
    }
    void Add(const Mesh& mesh, const Material& material, const Mat4& place)
    {
        const Material* list[] = {&material};
        view.Add(mesh, list, place);
    }
    // The view must be finished before it is drawn. It stays filled, so calling this again draws
    // the same things; a test that wants a new scene calls view.Begin first.
    Picture Shoot(bool smooth = false, Vec2f scale = {1, 1})
    {
        Painter& painter = TestPainter();
        view.Finish();
        painter.BeginFrame(size, scale, smooth);
        painter.Draw(view);
        return painter.ReadPicture();
    }

    SceneView view;
    const Paint redPaint{{1, 0, 0, 1}};
    const Paint greenPaint{{0, 1, 0, 1}};
};

TEST_F(PainterTest, FillsExactlyThePixelsOfAShape)
{
    const auto plate = Plate(-10, -5, 7, 12);
    Add(*plate, redPaint, At({}));
    const Picture picture = Shoot();
    // One unit is one pixel, and the origin lies at pixel (32, 24). So x runs from 32 - 10 = 22 up
    // to 32 + 7 = 39 and y from 24 - 5 = 19 up to 24 + 12 = 36, the upper ends not included. Rows
    // count from the bottom.
    for (int y = 0; y < size.y; y++)
        for (int x = 0; x < size.x; x++)
            ASSERT_EQ(picture.At(x, y), x >= 22 && x < 39 && y >= 19 && y < 36 ? red : black)
                << x << ", " << y;
}

TEST_F(PainterTest, NearSolidsHideFarOnesInAnyOrder)
{
    const auto plate = Plate(-8, -8, 8, 8);
    // The near plate is added first, so plain drawing order would let the far one cover it. Red
    // spans x 24 to 39 and green 28 to 43: both meet at 36, and only green reaches 42.
    Add(*plate, redPaint, At({0, 0, 1}));
    Add(*plate, greenPaint, At({4, 0, 3}));
    const Picture picture = Shoot();
    EXPECT_EQ(picture.At(36, 24), red);
    EXPECT_EQ(picture.At(42, 24), green);
}

TEST_F(PainterTest, TransparentThingsMixFromFarToNear)
{
    const auto plate = Plate(-8, -8, 8, 8);
    const Paint glass({0, 1, 0, 0.5f}, BlendMode::Fade);
    const Paint film({0.5f, 0, 0, 0.5f}, BlendMode::Transparent);
    // The nearer glass is added before the film behind it, so the view has to sort them. The glass
    // itself adds half of full green, about 128.
    Add(*plate, glass, At({0, 0, 1}));
    Add(*plate, film, At({0, 0, 2}));
    const uint32_t pixel = Shoot().At(32, 24);
    // The film gives 0.25 red, half of which the glass lets through.
    EXPECT_NEAR(pixel & 255, 32, 1);
    EXPECT_NEAR(pixel >> 8 & 255, 128, 1);
}

TEST_F(PainterTest, LightFollowsItsFormulaAlsoWhenStretched)
{
    // A slope of 45 degrees that faces the camera, the sky and, once stretched, mostly the sky.
    const auto slope = MeshBuilder()
                           .Paint(FromHex(0x808080))
                           .Face({{-8, -8, -8}, {-8, 8, 8}, {8, 8, 8}, {8, -8, -8}})
                           .Build();
    view.Add(*slope, {}, Placement({-12, 0, 0}, Quat(), {1, 1, 1}));
    // At half height the slope rises 1 for every 2 in depth, so its normal becomes (0, 2, -1) /
    // sqrt(5) and faces the sky by 2 / sqrt(5), about 0.89. Scaling the normal like the points
    // would give about 0.45.
    view.Add(*slope, {}, Placement({12, 0, 0}, Quat(), {1, 0.5f, 1}));
    view.light.direction = {0, 1, 0};
    const Picture picture = Shoot();
    // 128 is the grey 0x80 painted on the mesh. No material is passed, so the expected value is
    // that grey times the ambient light plus the sun's share.
    const auto lit = [&](float facing) { return 128 * (view.light.ambient.r + view.light.sun.r * facing); };
    EXPECT_NEAR(picture.At(20, 24) & 255, lit(std::sqrt(0.5f)), 1);
    EXPECT_NEAR(picture.At(44, 24) & 255, lit(2 / std::sqrt(5.0f)), 1);
}

TEST_F(PainterTest, EachPartTakesItsOwnMaterial)
{
    auto plates = Plate(-16, -8, 0, 8);
    const auto right = Plate(0, -8, 16, 8);
    // The second part begins at index 6, right after the six indices of the first plate.
    plates->partStarts = {6};
    // The first plate has 4 vertices, so the indices of the second move up by 4 to meet its own
    // vertices once they are appended.
    for (const uint32_t index : right->indices)
        plates->indices.push_back(index + 4);
    plates->vertices.insert(plates->vertices.end(), right->vertices.begin(), right->vertices.end());
    plates->uv.insert(plates->uv.end(), right->uv.begin(), right->uv.end());
    plates->Apply();

    const Paint glass({0, 1, 0, 0.5f}, BlendMode::Fade);
    // The second part is drawn once solid and once half transparent. Half green over black gives
    // 0x80 in the green byte, and a red byte of 0 shows that the first material doesn't reach
    // over.
    for (const auto& [second, expected] :
         {std::pair<const Material*, uint32_t>{&greenPaint, green}, {&glass, 0xFF008000}})
    {
        view.Begin(PixelLens());
        const Material* materials[] = {&redPaint, second};
        view.Add(*plates, materials, At({}));
        const Picture picture = Shoot();
        EXPECT_EQ(picture.At(24, 24), red);
        EXPECT_NEAR(picture.At(40, 24) >> 8 & 255, expected >> 8 & 255, 1);
        EXPECT_EQ(picture.At(40, 24) & 255, 0);
    }
}

TEST_F(PainterTest, TheInterfaceLiesOnTopWithinItsClip)
{
    const auto plate = Plate(-40, -40, 40, 40);
    Add(*plate, redPaint, At({}));
    Shoot();
    Texture dots(2, 1, TextureFormat::Alpha8);
    dots.Pixels() = {0, 255};
    dots.Apply();
    DrawList list;
    // The clip starts at (10, 0) and is 20 wide and 10 high, so it covers x 10 to 29 and y 0 to 9.
    // The checks sit on both sides of its edges.
    list.Use(&dots, {10, 0, 20, 10});
    // A u of 0.75 is the middle of the second texel, whose alpha is 255. The quad would fill the
    // whole picture in solid green if it weren't clipped.
    list.Quad({{{0, 0}, {0.75f, 0}, green},
               {{64, 0}, {0.75f, 0}, green},
               {{64, 48}, {0.75f, 1}, green},
               {{0, 48}, {0.75f, 1}, green}});
    TestPainter().Draw(list);
    const Picture picture = TestPainter().ReadPicture();
    for (const auto& [x, y, expected] :
         {std::tuple{9, 5, red}, {10, 5, green}, {29, 9, green}, {30, 5, red}, {20, 10, red}})
        EXPECT_EQ(picture.At(x, y), expected) << x << ", " << y;
}

TEST_F(PainterTest, APictureAtAQuarterOfItsSizeShowsTheMeanOfItsPixels)
{
    // Left black and white by turns, right red.
    Texture image(9, 5, TextureFormat::Rgba32);
    for (int i = 0; i < 45; i++)
    {
        // Column i % 9 and row i / 9 make a chequerboard: i = 1 is white, i = 10 (column 1, row 1)
        // is black. From column 4 on it is red.
        const uint32_t pixel = i % 9 >= 4 ? red : (i % 9 + i / 9) % 2 == 0 ? black : ~0u;
        std::memcpy(&image.Pixels()[size_t(i) * 4], &pixel, 4);
    }
    image.Apply();
    Shoot();
    DrawList list;
    list.Use(&image, {0, 0, size.x, size.y});
    // Nine by five texels shrink to two pixels by one. A single sample would give 0 or 255 on the
    // left, so a value near 128 shows that many texels were averaged.
    list.Quad({{{0, 0}, {0, 0}, ~0u}, {{2, 0}, {1, 0}, ~0u}, {{2, 1}, {1, 1}, ~0u}, {{0, 1}, {0, 1}, ~0u}});
    TestPainter().Draw(list);
    const Picture picture = TestPainter().ReadPicture();
    EXPECT_NEAR(picture.At(0, 0) & 0xFF, 128, 2);
    EXPECT_NEAR(picture.At(0, 0) >> 8 & 0xFF, 128, 2);
    EXPECT_EQ(picture.At(1, 0), red);
}

TEST_F(PainterTest, CamerasDrawIntoTexturesThatOthersShow)
{
    RenderTexture target(size.x, size.y);
    const auto plate = Plate(-32, -24, 0, 0);
    Add(*plate, greenPaint, At({}));
    view.target = &target;
    Shoot();
    // Pixels() is looked at only after ReadBack has fetched what was drawn.
    TestPainter().ReadBack(target);
    ASSERT_EQ(target.Pixels().size(), size_t(size.x * size.y * 4));
    EXPECT_EQ(target.Pixels()[1], 255) << "the first row is the bottom one";
    // The start of the top row: 64 * 47 * 4 + 1 is the green byte of its first pixel, which the
    // plate in the lower left quarter doesn't touch.
    EXPECT_EQ(target.Pixels()[size_t(size.x * (size.y - 1) * 4 + 1)], 0);

    view.Begin(PixelLens());
    // Sends the view back to the picture; otherwise the wall would be drawn into the very texture
    // it shows.
    view.target = nullptr;
    Paint screen({1, 1, 1, 1});
    screen.SetTexture("_MainTex", &target);
    const auto wall = Plate(-32, -24, 32, 24);
    Add(*wall, screen, At({}));
    const Picture picture = Shoot();
    EXPECT_EQ(picture.At(16, 12), green);
    EXPECT_EQ(picture.At(16, 36), black);
}

TEST_F(PainterTest, ATextureThatNoCameraDrewYetDisturbsNothing)
{
    Shoot();
    RenderTexture empty(8, 8);
    DrawList list;
    list.Use(&empty, {0, 0, 10, 10});
    list.Quad({{{0, 0}, {0, 0}, ~0u}, {{9, 0}, {1, 0}, ~0u}, {{9, 9}, {1, 1}, ~0u}, {{0, 9}, {0, 1}, ~0u}});
    // Without a texture the quad takes its plain vertex colours. It comes after the empty texture
    // in the same list, to show that the rest of the list is still drawn.
    list.Use(nullptr, {0, 0, size.x, size.y});
    list.Quad({{{20, 20}, {}, red}, {{40, 20}, {}, red}, {{40, 40}, {}, red}, {{20, 40}, {}, red}});
    TestPainter().Draw(list);
    const Picture picture = TestPainter().ReadPicture();
    EXPECT_EQ(picture.At(5, 5), black);
    EXPECT_EQ(picture.At(30, 30), red);
}

TEST_F(PainterTest, CopiesWholeTexturesThroughAMaterial)
{
    Texture from(2, 1, TextureFormat::Rgba32);
    from.Pixels() = {100, 200, 50, 128, 10, 20, 30, 0};
    from.Apply();
    RenderTexture to(2, 1, 0);
    // Copying replaces the target and doesn't blend: even the pixel with alpha 0 keeps its colour
    // bytes.
    TestPainter().Copy(from, to);
    TestPainter().ReadBack(to);
    EXPECT_EQ(to.Pixels(), from.Pixels());
    const Paint half({0.5f, 1, 1, 1});
    TestPainter().Copy(from, to, &half);
    TestPainter().ReadBack(to);
    // The material's colour multiplies: 100 * 0.5 = 50 for red, while green stays at 200 * 1.
    EXPECT_NEAR(to.Pixels()[0], 50, 1);
    EXPECT_EQ(to.Pixels()[1], 200);
}

TEST_F(PainterTest, ImagePassesUseTheValuesOfTheirMaterial)
{
    // A speck at column 2 of row 4, and everything from column 6 on.
    Texture image(9, 9, TextureFormat::Alpha8);
    for (size_t i = 0; i < 81; i++)
        image.Pixels()[i] = i % 9 >= 6 || i == 4 * 9 + 2 ? 255 : 0;
    // Runs one pass over the image and returns row 4, the one with the speck. That row starts at
    // byte 4 * 9 * 4 = 144, and its nine pixels of 4 bytes fill the array exactly.
    const auto through = [&](ImagePass pass, const std::function<void(Material&)>& set) {
        Material material;
        material.SetPass(pass);
        set(material);
        const TemporaryTexture to(9, 9);
        TestPainter().Copy(image, *to, &material);
        TestPainter().ReadBack(*to);
        std::array<uint32_t, 9> row;
        std::memcpy(row.data(), &to->Pixels()[4 * 9 * 4], sizeof row);
        return row;
    };
    const auto blurred = through(ImagePass::Blur, [](Material& m) { m.SetFloat("_Radius", 1); });
    // Weights of 1/4, 1/2, 1/4 in both directions fit these numbers: the speck keeps 255 / 4,
    // about 64, and its neighbour gets 255 / 8, about 32.
    EXPECT_NEAR(blurred[2] >> 24, 64, 2);
    EXPECT_NEAR(blurred[1] >> 24, 32, 2);
    EXPECT_EQ(blurred[1] & 0xFFFFFF, 0xFFFFFF) << "clear pixels don't darken it";

    const auto cleaned = through(ImagePass::CleanUp, [](Material& m) { m.SetFloat("_Size", 1); });
    // The lone speck disappears, while the edge of the large area stays exactly between columns 5
    // and 6.
    EXPECT_EQ(cleaned[2] >> 24, 0);
    EXPECT_EQ(cleaned[5] >> 24, 0);
    EXPECT_EQ(cleaned[6] >> 24, 255);

    const auto heat = through(ImagePass::Heat, [](Material& m) {
        m.SetColor({1, 0, 0, 1});
        m.SetColor("_Color2", {0, 1, 0, 1});
    });
    // Where the image is clear the pass gives "_Color2", and where it is full the material's main
    // colour.
    EXPECT_EQ(heat[0], green);
    EXPECT_EQ(heat[8], red);

    // One row stretched over all nine, with red in its last column. That red wins over the image
    // in column 8; elsewhere the image shows through.
    Texture layer(9, 1, TextureFormat::Rgba32);
    std::memcpy(&layer.Pixels()[8 * 4], &red, 4);
    const auto merged = through(ImagePass::Merge, [&](Material& m) { m.SetTexture("_Tex2", &layer); });
    EXPECT_EQ(merged[0], 0);
    EXPECT_EQ(merged[7], ~0u);
    EXPECT_EQ(merged[8], red);
}

TEST(TemporaryTexture, IsLentToOneAtATimeAndReused)
{
    Ref<RenderTexture> first;
    {
        // Locals are destroyed in reverse order, so `b` goes back before `a`, and the next request
        // for this size receives the texture `b` had.
        const TemporaryTexture a(5, 7), b(5, 7);
        EXPECT_NE(&*a, &*b);
        first = &*b;
    }
    EXPECT_EQ(&*TemporaryTexture(5, 7), first.Get());
    // Twenty other sizes, each given back at once, push the unused 5 by 7 texture out of the pool,
    // which empties the Ref.
    for (int width = 10; width < 30; width++)
        TemporaryTexture other(width, 7);
    EXPECT_FALSE(first) << "sizes that are no longer used are released";
}

TEST_F(PainterTest, SmoothAndReducedPicturesShowTheSame)
{
    const auto plate = Plate(-16, -12, 16, 12);
    // Turned by 10 degrees so that its edges cut through pixels. Smoothing or a reduced scale then
    // changes the edge but not the middle or the corner.
    Add(*plate, redPaint, Placement({}, FromEuler({0, 0, 10}), {1, 1, 1}));
    const Picture plain = Shoot();
    for (const Picture& other : {Shoot(true), Shoot(false, {0.5f, 0.5f})})
    {
        EXPECT_EQ(other.At(32, 24), red);
        EXPECT_EQ(other.At(2, 2), black);
        EXPECT_NE(other.pixels, plain.pixels);
    }
    // Drawing plainly again gives the first picture, so neither the smoothing nor the scale of the
    // earlier shots lingers in the shared painter.
    EXPECT_EQ(Shoot().pixels, plain.pixels) << "the same picture, byte for byte";
}

}
