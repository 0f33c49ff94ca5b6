/*
 * Fills a map with builds, squads on the roads and a fire area, then takes a picture at four zooms
 * and looks in each for the numbers on the sites' plates. Time is played between the stages, so
 * the squads are on their way when the first zoom is tried. One counter runs on from the sites to
 * the roads and spreads owners, kinds and buffs over them.
 */
#include "game/rules/things/Area.h"
#include "tests/game/battlefield/ElementsTest.h"

using namespace Qel::MapData::Strategy;

namespace {

class LivingMapTest : public ElementsTest
{
protected:
    LivingMapTest() : ElementsTest(12, Display::OffScreen) {}

    // With the environment variable PICTURES the pictures are kept in that folder.
    Picture Look(const std::string& name)
    {
        Picture picture = program->TakePicture();
        if (const char* pictures = std::getenv("PICTURES"))
            EXPECT_TRUE(Files::Write(std::string(pictures) + "/" + name + ".png", WritePng(picture)));
        return picture;
    }

    // The pixels of the label that have the colour of text.
    static int LitPixels(const Picture& picture, const Label& label)
    {
        // The label's position is used as a pixel of the picture. Only an exact match counts, so
        // pixels blended with the background are left out.
        const Vec3f start = label.Object().Position();
        int lit = 0;
        for (int x = 0; x < int(label.PreferredWidth()); x++)
            for (int y = -10; y < 10; y++)
                lit += picture.At(int(start.x) + x, int(start.y) + y) == 0xFFECF8FF;
        return lit;
    }
};

}

TEST_F(LivingMapTest, EverySitesNumberCanBeReadAtEveryZoom)
{
    const char* kinds[] = {"base", "train", "tower", "fort"};
    const char* squads[] = {"spear", "guard", "rider", "axe"};
    int count = 0;
    for (const Vec2i site : battle.sites)
    {
        const auto build = battle.MakeBuild(count % 3, kinds[count % 4], site, 8 + 4 * count);
        battle.SetKind(build, kinds[count % 4], 1 + count % 5 % 3);
        MadeUpBattle::SetBuff(*build, count++ % 6 == 0 ? 1 : 0);
        scene.CreateBuild(build);
    }
    Play(0.5f);
    Look("start");
    // The count has moved on when the squad is picked: at 7 the road is used, as 7 % 3 is 1, and
    // gets squads[8 % 4], a spear.
    for (const auto& road : battle.roads)
        if (count++ % 3 != 0)
            battle.March(1 + (road.front().x < road.back().x), road, 0, squads[count % 4]);
    Play(2.5f);
    const auto area = std::make_shared<Area>(std::string("fire"));
    area->MapProp.Key = "FireRain";
    area->MovePosition({3, 1});
    scene.CreateArea(area);

    for (const float zoom : {0.0f, 0.75f, 2.5f, 6.0f})
    {
        battle.space->FreeCamera->SetProcess(zoom);
        Play(0.2f);
        const Picture picture = Look(Format("zoom-{0}", zoom));
        int seen = 0;
        for (const BuildPanel* plate : Active<BuildPanel>())
            if (const Vec3f at = plate->point; at.x > 60 && at.x < 1220 && at.y > 0 && at.y < 680)
            {
                seen++;
                EXPECT_GT(LitPixels(picture, *plate->numText), 5)
                    << plate->numText->GetText() << " at " << zoom;
            }
        // Zoom 6 must bring all sites inside the margins. Elsewhere one plate is enough to prove
        // that something was checked.
        EXPECT_GE(seen, zoom == 6 ? int(battle.sites.size()) : 1);
    }
}
