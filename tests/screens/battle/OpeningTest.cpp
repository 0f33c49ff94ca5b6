/*
 * Plays the opening of a battle and checks by pixels that the land and the interface keep out of
 * each other's way. Boxes of the images on the page are compared with boxes of the buildings,
 * their plates and their names, both taken from the live scene, so they hold only for the frame in
 * which they are read. The first test goes through twelve maps in three window sizes, the others
 * look at a very wide window and at buildings pulled towards the upper edge. Each test body starts
 * a game of its own through PlayFresh.
 */
#include "tests/screens/battle/PlayedBattle.h"

#include "engine/base/maths/Extent.h"
#include "engine/view/ui/graphics/Image.h"
#include "framework/ui/texts/TextHelper.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/battlefield/panels/BuildPanel.h"
#include "game/battlefield/space/BigGameService.h"

namespace {

// Two opposite corners describe the box only while the rect is not turned, so Interface leaves
// turned images out.
Extent OnScreen(const Rect& rect)
{
    Extent box;
    box.Include(rect.ToPixels(rect.Low()));
    box.Include(rect.ToPixels(rect.High()));
    return box;
}

// What the page draws its texts and buttons on, but for what fills the screen and
// the turned sides of the countdown, which lie on its hexagon.
std::vector<Extent> Interface()
{
    std::vector<Extent> boxes;
    // An image counts while it is narrower than nine tenths of the screen: at 1280 pixels, one of
    // 1152 or more is taken for a background.
    for (const Image* image : PlayedBattle::Page().Root->Object().FindBelow<Image>())
        if (const Extent box = OnScreen(*image->Object().Find<Rect>());
            box.high.x - box.low.x < float(Screen::Size().x) * 0.9f &&
            ToEuler(image->Object().Rotation()).z == 0)
            boxes.push_back(box);
    return boxes;
}

// The building from its foot to its roof, its plate and its name.
std::vector<Extent> Parts(Vec2i site)
{
    const auto& build = *Qel::BigGameService::single()->FindBuild(site);
    Extent body;
    // Three points of the foot and one at the height of the roof, each projected on its own, since
    // the camera decides which of them is outermost.
    for (const Vec3f corner : {Vec3f{-0.5f, 0, 0}, {0.5f, 0, 0}, {0, 0, -0.5f}, {0, build.GetHeight(), 0}})
    {
        const Vec3f pixel = Camera::Main()->WorldToScreen(build.GetPosition() + corner);
        body.Include(Vec2f{pixel.x, pixel.y});
    }
    const Label& name = *build.Panel->nameText->Object().Find<Label>();
    Extent written = OnScreen(*name.Object().Find<Rect>());
    // The rect of the name is wider than its text, so the empty part is cut off on both sides. A
    // rect of 200 with a text of 120 loses 40 at each end.
    const float spare = (written.high.x - written.low.x) / 2 - name.PreferredWidth() / 2;
    written = {written.low + Vec2f{spare, 0}, written.high - Vec2f{spare, 0}};
    // An inactive plate still has a rect, so without this a hidden one would count as free of the
    // interface.
    EXPECT_TRUE(build.Panel->common->IsActive()) << "its plate is hidden";
    return name.GetText().empty() ? std::vector{body, OnScreen(*build.Panel->plate)}
                                  : std::vector{body, OnScreen(*build.Panel->plate), written};
}

}

// With PICTURES, it keeps one of each.
TEST(Opening, ShowsTheKeepAndTheBuildingsOneRoadAwayFreeOfTheInterface)
{
    PlayFresh([] {
        PlayedBattle game;
        for (const Vec2i size : {Vec2i{1280, 720}, Vec2i{1024, 768}, Vec2i{2560, 1080}})
            for (int map = 1; map <= 12; map++)
            {
                SCOPED_TRACE(Format("map {0} at {1}", map, size));
                // The size is set before Enter loads the scene, so the opening view is chosen for
                // this window and not for the last one.
                Screen::SetResolution(size, false);
                game.Enter(map);
                game.Wait(5);
                if (const char* folder = std::getenv("PICTURES"))
                    EXPECT_TRUE(Files::Write(Format("{0}/{1}-{2}.png", folder, size.x, map),
                                             WritePng(game.TakePicture())));

                const Vec2i keep = game.Match().player->baseBuild->GetPosition();
                std::vector<Vec2i> sites = {keep};
                for (const auto& [end, road] : Qel::RoadService::single()->GetRoads(keep))
                    sites.push_back(end);
                // With the keep alone, the test would say nothing about the buildings one road
                // away.
                EXPECT_GE(sites.size(), 2u);
                const Extent screen = {{}, {float(size.x), float(size.y)}};
                // Called twice, as the countdown and the cards cover different parts of the
                // screen.
                const auto expectFree = [&](const char* beside) {
                    for (const Vec2i site : sites)
                        for (const Extent& part : Parts(site))
                        {
                            EXPECT_TRUE(screen.Holds(part)) << Format("{0}", site);
                            for (const Extent& box : Interface())
                                EXPECT_FALSE(box.Touches(part)) << beside << Format(" {0}", site);
                        }
                };
                expectFree("countdown");
                // The first entry of the list is what a new player needs for one level, and a
                // level brings the cards.
                game.Match().player->AddExp(game.Match().player->expList.front());
                game.Play(0.5);
                ASSERT_TRUE(game.Hud()["selectCardShow"].ToBool());
                expectFree("cards");
            }
    });
}

TEST(Opening, LooksAtTheKeepWhereNoViewIsFree)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        Screen::SetResolution({3840, 1080}, false);
        game.Enter(8);
        // The middle of a window of 3840 by 1080 is 1920, 540, and the keep may lie up to 200
        // pixels from it.
        EXPECT_LT(Length(game.PlaceOfCell(game.Match().player->baseBuild->GetPosition()) - Vec2f{1920, 540}),
                  200);
    });
}

TEST(Opening, NoPlateSlidesUnderTheBar)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        game.Play(4);
        std::vector<Extent> bar = Interface();
        // Keeps the images that lie wholly at a height of 600 or more, which make up the bar.
        std::erase_if(bar, [](const Extent& box) { return box.low.y < 600; });
        ASSERT_GE(bar.size(), 6u);
        const Vec2i keep = game.Match().player->baseBuild->GetPosition();
        int lowered = 0;
        for (int pull = 0; pull < 8; pull++)
        {
            // Each pull moves the land by 50 pixels towards the bar, 400 in all, and the plates
            // are compared after each one.
            game.Drag({640, 100}, {640, 150});
            game.Play(0.3);
            for (const auto& site : game.Match().bList)
            {
                const auto& panel = *Qel::BigGameService::single()->FindBuild(site->GetPosition())->Panel;
                lowered += panel.turn > 0;
                for (const Extent& part : bar)
                    EXPECT_FALSE(panel.common->IsActive() && part.Touches(OnScreen(*panel.plate)));
                if (site->GetPosition() == keep)
                    EXPECT_NE(panel.common->IsActive(), panel.track->IsActive());
            }
        }
        // If no plate had left its usual place, the loop would have passed without meeting the
        // case it is for.
        EXPECT_GT(lowered, 0);
    });
}
