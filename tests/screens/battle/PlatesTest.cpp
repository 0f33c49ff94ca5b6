/*
 * Checks that the numbers on the plates of buildings and squads can be read while a battle is
 * crowded and moving. Plates takes a fresh snapshot of the panels in the scene, and the first test
 * compares these snapshots frame by frame with the screen, the bar and the plates drawn later. It
 * counts how long a number stays unread, because a short overlap is allowed. The second test
 * follows the canvases instead, and checks that passing signs hang below the lowest one while the
 * panels do not.
 */
#include "tests/screens/battle/PlayedBattle.h"

#include "engine/base/maths/Extent.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/overlays/OverlayCover.h"
#include "framework/ui/routing/ChangeHelpers.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/battlefield/panels/BuildPanel.h"
#include "game/battlefield/panels/UnitPanel.h"
#include "game/battlefield/skins/UnitSkin.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/rules/things/Unit.h"

namespace {

// A view of one panel at one moment. The panel is not owned and may go with its building or squad,
// so a Plate should not outlive the frame it was made in; isShown and owner are copies and grow
// old, while Box asks the panel anew.
struct Plate
{
    const ElementPanel* panel;
    bool isShown;
    Vec2f owner; // the middle of what it belongs to
    std::string name;

    Extent Box() const
    {
        const Vec3f place = panel->Object().Position();
        return panel->PlateBox({place.x, place.y});
    }
    Extent Number() const
    {
        const Rect& rect = *panel->numText->Object().Find<Rect>();
        const float width = panel->numText->PreferredWidth(),
                    left = rect.Low().x * (1 - width / rect.Width());
        Extent box;
        box.Include(rect.ToPixels({rect.Pivot().x == 0 ? 0 : left, -9}));
        box.Include(rect.ToPixels({(rect.Pivot().x == 0 ? 0 : left) + width, 9}));
        return box;
    }
    // Among children of one parent, the later one is drawn over the earlier. A hidden plate covers
    // nothing, so it is above no other, and no plate is above itself.
    bool IsAbove(const Plate& other) const
    {
        return isShown && panel->Object().SiblingIndex() > other.panel->Object().SiblingIndex();
    }
};

// Takes the point at half the height above the foot before projecting it, so the result fits the
// perspective of the camera.
Vec2f MiddleOnScreen(Vec3f foot, float height)
{
    const Vec3f pixel = Camera::Main()->WorldToScreen(foot + Vec3f{0, height / 2, 0});
    return {pixel.x, pixel.y};
}

std::vector<Plate> Plates()
{
    const auto scene = Qel::BigGameService::single();
    std::vector<Plate> plates;
    for (const auto& site : PlayedBattle::Match().bList)
    {
        const auto& build = *scene->FindBuild(site->GetPosition());
        plates.push_back({build.Panel.Get(), build.Panel->common->IsActive(),
                          MiddleOnScreen(build.GetPosition(), build.GetHeight()),
                          Format("the building at {0}", site->GetPosition())});
    }
    // A squad may be in the match without an element in the scene, or have one whose panel is
    // missing or not to be shown. Such squads are left out, whereas buildings stay in the list and
    // carry their state in isShown.
    for (const auto& squad : PlayedBattle::Match().uList)
        if (const auto* unit = scene->FindUnit(squad->GetId()); unit && unit->Panel && unit->Panel->show)
            plates.push_back({unit->Panel.Get(), unit->Panel->Object().IsActive(),
                              MiddleOnScreen(unit->GetPosition(), unit->GetHeight()),
                              Format("the squad at {0}", unit->Offset())});
    return plates;
}

// Each along a road of its own, as far as there are enough.
void SendTenSquads(Qel::TestService& match)
{
    int sent = 0;
    // The loops walk over a copy, so whatever Move does to the list of the match cannot upset
    // them.
    const auto builds = match.bList;
    // The road is the outer loop: the first road of each building comes before the second of any,
    // which spreads the ten squads over the map. A building with two roads is passed over from the
    // third round on.
    for (size_t road = 0; road < 4; road++)
        for (const auto& build : builds)
            if (const auto& roads = Qel::RoadService::single()->GetRoads(build->GetPosition());
                sent < 10 && road < roads.size() && build->GetIdentity() > 0)
            {
                // Only raises the troops: 20 become 60, but 90 stay 90.
                build->BattleProp.Health = std::max(build->BattleProp.Health, 60);
                match.Move(Qel::MathTools::ToString(build->GetPosition()),
                           Qel::MathTools::ToString(std::next(roads.begin(), ptrdiff_t(road))->first), 0.3f);
                sent++;
            }
}

}

// Plates that change places may cover each other on the way. With PICTURES, it keeps one of each. Some maps
// are larger than the widest view.
TEST(Plates, WithAWholeMapInViewEachNumberCanBeRead)
{
    PlayFresh([] {
        PlayedBattle game;
        for (const Vec2i size : {Vec2i{1280, 720}, Vec2i{1920, 1080}})
            for (int map = 1; map <= 12; map++)
            {
                SCOPED_TRACE(Format("map {0} at {1}", map, size));
                Screen::SetResolution(size, false);
                game.Enter(map);
                std::vector<Vec2i> sites;
                for (const auto& site : game.Match().bList)
                    sites.push_back(site->GetPosition());
                // The numbers can only be asked of a map that fits the view. Maps 10 to 12 may be
                // too large, and their buildings outside the screen are then excused by isSeen.
                ASSERT_TRUE(game.map.ZoomOutTo(sites) || map > 9);
                game.Play(4);
                SendTenSquads(game.Match());

                std::vector<Extent> bar;
                Qel::OverlayCover::Collect(game.Page().Root->Object(), bar);
                // Leaves what begins in the upper two fifths of the window, from 432 pixels
                // upwards at a height of 720.
                std::erase_if(bar, [&](const Extent& box) { return box.low.y < float(size.y) * 0.6f; });
                const Extent screen = {{}, {float(size.x), float(size.y)}};
                const auto isFree = [&](const Extent& box) {
                    return screen.Holds(box) &&
                           std::ranges::none_of(bar, [&](const Extent& part) { return part.Touches(box); });
                };
                // Counts the frames in a row in which a number could not be read. A panel that
                // turns up for the first time starts at 0.
                std::map<const ElementPanel*, int> framesUnread;
                for (int frame = 0; frame < 6 * game.second; frame++)
                {
                    game.Wait(1);
                    const std::vector<Plate> plates = Plates();
                    for (const Plate& plate : plates)
                    {
                        const Extent number = plate.Number();
                        // A number is read when its plate is shown, when it lies wholly on the
                        // screen and clear of the bar, and when no shown plate above it touches
                        // it. Touching the plate below does no harm.
                        const bool isRead = plate.isShown && isFree(number) &&
                                            std::ranges::none_of(plates, [&](const Plate& other) {
                                                return other.IsAbove(plate) && other.Box().Touches(number);
                                            });
                        int& unread = framesUnread[plate.panel];
                        // A building or squad whose middle is off the screen or under the cover of
                        // the interface owes nobody a number, so its count starts again from 0.
                        const bool isSeen =
                            screen.Holds({plate.owner, plate.owner}) &&
                            plate.owner.y < Qel::OverlayCover::Ceiling(plate.owner.x, plate.owner.x);
                        unread = isRead || !isSeen ? 0 : unread + 1;
                        // Compared for equality, so one long spell fails once and not in each
                        // further frame. At 60 frames a second, the thirtieth unread frame is
                        // reported, and the thirty-first passes.
                        EXPECT_NE(unread, game.second / 2) << plate.name << " in frame " << frame;
                        // Decided by turn alone, not by the kind of owner: from 2 upwards, the
                        // distance is not tested.
                        const bool isBuild = plate.panel->turn < 2;
                        // The 75 are units of the interface, so they grow with the window: at a
                        // scale of 1.5, they are 112.5 pixels.
                        EXPECT_FALSE(isBuild && plate.isShown &&
                                     Distance((number.low + number.high) / 2, plate.owner) >
                                         75 * Qel::SystemInput::Get().scale)
                            << plate.name << " is far from its number";
                    }
                    // Two seconds after the squads were sent, when the roads are busy.
                    if (const char* folder = std::getenv("PICTURES"); folder && frame == 2 * game.second)
                        EXPECT_TRUE(Files::Write(Format("{0}/plates-{1}-{2}.png", folder, size.x, map),
                                                 WritePng(game.TakePicture())));
                }
            }
    });
}

TEST(Plates, WhatShowsForAMomentLiesBelowThem)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        // Enough troops that the squad takes the next building for certain, whatever stands in it.
        game.Site(FirstSteps::keep).BattleProp.Health = 500;
        game.Match().MoveOwn("-10,-2", "-5,3", 1);
        const SceneObject& lowest = ::Canvas::All().front()->Object();
        EXPECT_TRUE(lowest.FindBelow<ElementPanel>().empty());
        game.Wait(1);
        // The panels themselves are not below the lowest canvas, but their lists of buffs are, two
        // levels under it. Anything drawn on a higher canvas therefore covers the buffs too.
        for (const Plate& plate : Plates())
            EXPECT_EQ(plate.panel->buffList->Object().Parent()->Parent(), &lowest) << plate.name;
        EXPECT_TRUE(game.PlayUntil([&] { return game.Holds(FirstSteps::north); }, 60));
        game.Wait(2);
        EXPECT_THAT(game.Texts(), testing::StartsWith("100|")) << "the shield of the new building";
        // The sign is there only for a while, so the scene is asked after each frame and not once
        // at the end.
        EXPECT_TRUE(game.PlayUntil([&] { return !lowest.FindBelow<Qel::ChangeShowHelper>().empty(); }, 10));
    });
}
