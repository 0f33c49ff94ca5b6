/*
 * Renders map 1 off screen and compares single pixels with the expected colours of land, sea,
 * borders and routes. The fixture renders the terrain once, and SeenAt then moves the camera so
 * that the wanted point lies in the middle of the picture. Ground colours pass through Lit first,
 * while roads, gaps, borders and routes are compared as they are.
 */
#include "game/battlefield/ground/BattleLand.h"
#include "game/battlefield/ground/AreaService.h"
#include "game/battlefield/ground/RoadService.h"
#include "tests/game/battlefield/LandTest.h"

using namespace Qel;

namespace {

// Holds pixels of map 1 against the colours of the game's look.
class BattleLandTest : public LandTest
{
protected:
    BattleLandTest() : LandTest(Display::OffScreen) { terrain->Render(); }

    // With the point in the middle of the picture.
    Color SeenAt(Vec3f point, float zoom)
    {
        camera->SetProcess(zoom);
        camera->SetPosition(point);
        // Red is in the lowest byte: the pixel 0xFF5CBF93 is the colour 0x93BF5C, with red 147 /
        // 255 = 0.576.
        const uint32_t pixel = program->TakePicture().At(640, 360);
        return {float(pixel & 255) / 255, float(pixel >> 8 & 255) / 255, float(pixel >> 16 & 255) / 255};
    }
    // In the light, as level ground gets it.
    static Color Lit(uint32_t hex)
    {
        const Color color = FromHex(hex);
        // Red is the channel that the light raises noticeably, and above about 0.954 it would pass
        // 1, which no pixel can show.
        return {std::min(color.r * 1.048f, 1.0f), color.g * 0.966f, color.b * 1.001f};
    }

    GridTerrain* terrain = MakeTerrain(1);
    FreeCamera* camera = Make("Base/Camera")->Find<FreeCamera>();
};

// Compares each channel by itself and ignores alpha. The limit of 0.055 allows a difference of 14
// steps out of 255.
MATCHER_P(LooksLike, wanted, ToText(wanted))
{
    *result_listener << ToText(arg);
    // Cells are up to 5 % lighter or darker.
    return std::max({std::abs(arg.r - wanted.r), std::abs(arg.g - wanted.g), std::abs(arg.b - wanted.b)}) <
           0.055f;
}

}

TEST_F(BattleLandTest, TheLandHasItsColours)
{
    using HexShape::Centre;
    const std::pair<Vec3f, Color> places[] = {
        {Centre({-10, -2}) + Vec3f{-0.25f, 0, 0}, Lit(0x93BF5C)},       // grass under a site
        {Centre({-15, -4}), Lit(0x3A93AA)},                             // shallows
        {Centre({-14, -4}), Lit(0xEADB94)},                             // sand
        {Centre({5, -2}) + Vec3f{0, 0, 0.09f}, Lit(0xE0BF5E)},          // a field, between its furrows
        {Centre({9, 0}), FromHex(0xF6E3B6)},                            // a road
        {(Centre({-11, 0}) + Centre({-11, 1})) / 2, FromHex(0x6E8844)}, // between two cells
        {{60, 0, 40}, Lit(0x2C6E93)},                                   // the open sea
    };
    for (const float zoom : {0.0f, 0.75f})
        for (const auto& [point, color] : places)
            EXPECT_THAT(SeenAt(point, zoom), LooksLike(color)) << point.x << " " << point.z << " at " << zoom;
}

TEST_F(BattleLandTest, TheSeaHasNoHoles)
{
    using HexShape::Centre;
    // Magenta occurs nowhere in the expected colours, so a gap between cells shows up as exactly
    // the pixel 0xFFFF00FF.
    terrain->Object().Find<BattleLand>()->seamColor = {1, 0, 1};
    for (const float zoom : {1.5f, 6.0f})
    {
        camera->SetProcess(zoom);
        const Picture picture = program->TakePicture();
        for (const Vec2i cell : HexCube::DistanceRange({}, 30))
        {
            const Vec3f pixel = camera->Camera->WorldToScreen(Centre(cell) + Vec3f{0.3f, -0.12f, 0.1f});
            // In comes first, so that Has is asked only about cells inside the map. The range of
            // 30 also reaches cells outside it, and these count as sea.
            const bool isLand = terrain->blockMap->In(cell, true) && terrain->blockMap->Has(cell, true);
            if (!isLand && pixel.x >= 0 && pixel.x < 1280 && pixel.y >= 0 && pixel.y < 720)
                EXPECT_NE(picture.At(int(pixel.x), int(pixel.y)), 0xFFFF00FF) << cell.x << "," << cell.y;
        }
    }
}

TEST_F(BattleLandTest, BordersAndRoutesLieOnTheLand)
{
    const Vec2i site = SitesOf(*terrain)[0];
    // The sand cell checked below has to belong to the area of this site, or there would be no
    // border along its shore.
    AreaService::single()->ShowArea(*MakeAccount(1, 1), std::span(&site, 1));
    // Inside the side of the sand cell that faces the sea.
    const Vec3f sand = HexShape::Centre({-14, -4}), shore = (sand + HexShape::Centre({-15, -4})) / 2;
    EXPECT_THAT(SeenAt(MoveTowards(shore, sand, 0.08f), 0.75f), LooksLike(FromHex(0x4FE3A1)));

    RoadService::single()->SetRoad(terrain->rResource.Get());
    // The route passes {9, 0}, where the bare road shows 0xF6E3B6 when no route is drawn, so a
    // missing route cannot go unnoticed.
    RoadService::single()->ShowRoad({9, 3}, {6, -3});
    EXPECT_THAT(SeenAt(HexShape::Centre({9, 0}), 0.75f), LooksLike(FromHex(0xFF5240)));
}
