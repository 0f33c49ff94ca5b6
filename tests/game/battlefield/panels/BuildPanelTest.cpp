/*
 * Checks the plates that float on the screen over buildings: where they stand, when the own base
 * becomes a mark at the screen's edge, and how name, clock and values behave. PlateOf puts a
 * building on the next site and brings the camera there, then ShowAt moves the building until its
 * top falls on a chosen pixel. Plates follow in the frames after that, so positions are read after
 * Run or Play. The last test fills whole maps instead.
 */
#include "engine/view/ui/graphics/Image.h"
#include "framework/ui/texts/TextHelper.h"
#include "game/battlefield/bars/TrackBar.h"
#include "tests/game/battlefield/ElementsTest.h"

using namespace Qel;

namespace {

class BuildPanelTest : public ElementsTest
{
protected:
    BuildPanel& PlateOf(int32_t owner, const char* key)
    {
        // The counter gives a new site to each call, so a test can make no more plates than the
        // map has sites.
        const Vec2i site = battle.sites[built++];
        battle.space->FreeCamera->SetPosition(scene.Get(site)->position);
        scene.CreateBuild(battle.MakeBuild(owner, key, site));
        return *scene.FindBuild(site)->Panel;
    }
    // Moves the build until its top is seen at that pixel.
    void ShowAt(BuildPanel& plate, Vec2f pixel)
    {
        // The point 10 units along the pixel's ray becomes the top of the build, so its foot goes
        // one height below.
        const Ray ray = battle.space->Camera->ScreenToRay(pixel);
        plate.build->SetPosition(ray.origin + ray.direction * 10 - Vec3f{0, plate.build->GetHeight(), 0});
        Run(1);
    }

    int built = 0;
};

}

TEST_F(BuildPanelTest, OnlyTheOwnBaseIsTrackedAtTheEdgeOfTheScreen)
{
    // The expected pixels depend on this size: the centre is {960, 540}, and from there to {-50,
    // 300} is {-1010, -240}, the way the arrow has to point.
    Screen::SetResolution({1920, 1080}, false);
    Run(2);
    BuildPanel& base = PlateOf(1, "base");
    ShowAt(base, {-50, 300});
    EXPECT_TRUE(base.track->IsActive() && !base.common->IsActive());
    EXPECT_LT(Distance(base.Object().Position(), {0, 300, 0}), 0.1f);
    EXPECT_LT(Distance(base.TrackBar->arrow->Rotation() * Vec3f{0, 1, 0}, Normalised(Vec3f{-1010, -240, 0})),
              0.001f);
    ShowAt(base, {100, 100});
    EXPECT_TRUE(!base.track->IsActive() && base.common->IsActive());
    EXPECT_LT(Distance(base.Object().Position(), {100, 100, 0}), 0.1f);

    float height = 300;
    // Neither a foreign base nor an own building of another kind is held at the edge: both plates
    // follow their build out to x = -50. The heights 300 and 600 keep them apart.
    for (BuildPanel* other : {&PlateOf(2, "base"), &PlateOf(1, "train")})
    {
        ShowAt(*other, {-50, height});
        EXPECT_FALSE(other->track->IsActive());
        EXPECT_TRUE(other->valueList->Object().FindBelow<Label>().empty()) << "nobody knows whose they are";
        EXPECT_LT(Distance(other->Object().Position(), {-50, height, 0}), 0.1f);
        height += 300;
    }
}

TEST_F(BuildPanelTest, NoNumberStandsOnTheMarkOfTheOwnBase)
{
    BuildPanel &base = PlateOf(1, "base"), &other = PlateOf(2, "train");
    ShowAt(base, {-50, 300});
    ShowAt(other, {60, 290});
    // Gives the plates time to move out of each other's way.
    Play(0.5f);
    const Vec3f mark = base.track->Position(), place = other.Object().Position();
    ASSERT_TRUE(base.track->IsActive() && other.common->IsActive());
    // The mark is taken as a box of 50 by 40 pixels; centred on {0, 300} it would reach to x = 25,
    // close to the plate asked for at x = 60.
    const Extent hexagon = {{mark.x - 25, mark.y - 20}, {mark.x + 25, mark.y + 20}};
    EXPECT_FALSE(other.PlateBox({place.x, place.y}).Touches(hexagon));
}

TEST_F(BuildPanelTest, ANameTakesOnlyTheRoomInWhichItIsSeen)
{
    BuildPanel& base = PlateOf(1, "base");
    base.SetName(std::string(40, 'W'));
    const Extent box = base.PlateBox({640, 300});
    EXPECT_LE(box.high.x - box.low.x, base.nameText->Object().Find<Rect>()->Width() + 1);
}

TEST_F(BuildPanelTest, TheClockFillsAndTheValuesGo)
{
    BuildPanel& plate = PlateOf(1, "train");
    const auto values = [&] { return plate.valueList->Object().FindBelow<Label>().size(); };
    // Takes a start and a length in seconds: after 1 of 2 the image is half full, and after 2.5 it
    // must stop at 1.
    plate.SetTime(float(Clock::GameTime()), 2);
    Play(1);
    EXPECT_NEAR(plate.image->FillPart(), 0.5f, 0.02f);
    EXPECT_EQ(values(), 3u);
    Play(1.5f);
    EXPECT_EQ(plate.image->FillPart(), 1);
    EXPECT_EQ(values(), 0u);
    // A length of 0 counts as finished, though it cannot be divided by.
    plate.SetTime(float(Clock::GameTime()), 0);
    EXPECT_EQ(plate.image->FillPart(), 1);
}

TEST_F(BuildPanelTest, OnlyTheValuesThatChangedShowAgain)
{
    BuildPanel& plate = PlateOf(1, "train");
    const auto shown = [&] {
        std::string texts;
        for (const Label* label : plate.valueList->Object().FindBelow<Label>())
            texts += label->GetText() + " ";
        return texts;
    };
    const auto values = [](int32_t defence) {
        return Json::Array({Json::Object({{"key", "defense"}, {"value", defence}}),
                            Json::Object({{"key", "time"}, {"value", "3s"}})});
    };
    plate.Set(Identity(1), {}, Relation::Self);
    plate.ShowValue(values(100));
    EXPECT_EQ(shown(), "100 3s ");
    // Long enough for the labels to go, so what shows afterwards comes from the later calls. Then
    // 115 differs from 100 while the time is still 3s, so only 115 returns.
    Play(2);
    plate.ShowValue(values(100));
    EXPECT_EQ(shown(), "");
    plate.ShowValue(values(115));
    EXPECT_EQ(shown(), "115 ");
}

TEST_F(BuildPanelTest, NoPlateCoversAnothersNumberOnAnyMapZoomedOut)
{
    for (int map = 1; map <= 12; map++)
    {
        battle.Render(map);
        std::vector<std::shared_ptr<Build>> builds;
        for (const Vec2i site : battle.sites)
            scene.CreateBuild(builds.emplace_back(battle.MakeBuild(2, "train", site, 88)));
        // Zoomed out fully, the sites lie closest together on the screen.
        battle.space->FreeCamera->SetProcess(battle.space->FreeCamera->maxSize);
        Run(3);
        const std::vector<BuildPanel*> plates = Active<BuildPanel>();
        for (const BuildPanel* plate : plates)
            for (const BuildPanel* other : plates)
            {
                // The number's position is its left end, so half its width is added to reach its
                // middle. It is clear of the other plate if on one axis the middles are farther
                // apart than both halves together, with 9 as half the number's height. A number 20
                // wide needs more than 50 from the middle of a plate 80 wide.
                const float halfWidth = plate->numText->PreferredWidth() / 2;
                const Vec3f apart = plate->numText->Object().Position() + Vec3f{halfWidth, 0, 0} -
                                    other->plate->Object().Position();
                EXPECT_TRUE(plate == other || std::abs(apart.x) > other->plate->Width() / 2 + halfWidth ||
                            std::abs(apart.y) > other->plate->Height() / 2 + 9)
                    << "map " << map << " at " << Format("{0}", plate->build->Offset());
            }
        for (const auto& build : builds)
            scene.DestroyBuild(build);
    }
}
