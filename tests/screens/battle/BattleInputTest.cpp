/*
 * Plays battles with presses, drags, flicks and right clicks on the map and checks which messages
 * the input sends and in what order. HeardBattle writes the messages into one string, and Heard
 * hands it out and empties it, so each check sees only what came since the last. The handlers
 * belong to the page, so Listen has to follow each Enter whose messages matter. The tests of the
 * view itself use PlayedBattle alone and look at where cells lie on the screen. Each body runs
 * through PlayFresh, which needs a plain function without captures.
 */
#include "tests/screens/battle/PlayedBattle.h"

#include "engine/base/text/Text.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/messages/SystemInput.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/battlefield/panels/BuildPanel.h"
#include "game/rules/things/Unit.h"
#include "screens/CoreSystemEvent.h"
#include "screens/CoreSystemMessage.h"

using namespace FirstSteps;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;

namespace {

// Squads from the keep to the north site pass this node, and two tests wait for one here.
constexpr Vec2i road = {-7, 0};
// Neither a site nor a road: a skill finds no target here, while a right click still sends Move.
constexpr Vec2i grass = {-6, -1};

// A battle whose page only notes the messages of the input.
class HeardBattle : public PlayedBattle
{
public:
    explicit HeardBattle(int32_t mapId = 1, const PlayedRun& run = {}) : PlayedBattle(run)
    {
        // Enter comes first, because Listen puts its handlers on the current page.
        Enter(mapId);
        Listen();
    }

    // Each entry makes a new page.
    void Listen()
    {
        const CoreSystemMessage& ids = CoreSystemMessage::Ids();
// The name is used both as the member of ids and, through #, as the text in the record, so the two
// cannot differ.
#define HEAR(name) Hear(ids.name, #name)
        HEAR(DragStart), HEAR(DragMove), HEAR(DragEnd), HEAR(Click), HEAR(ClickBuild), HEAR(GoTo);
        HEAR(SelectBuild), HEAR(StartSelectBuild), HEAR(CancelSelectBuild), HEAR(EndSelectBuild);
        HEAR(HandleSelectTarget), HEAR(HandleSelectBuild), HEAR(HandleSelectUnit), HEAR(HandleSelectNode);
        HEAR(Move), HEAR(AttackBuild), HEAR(AttackUnit), HEAR(ChangeLevel), HEAR(GameBack);
#undef HEAR
    }

    // Also called for its effect alone, to drop what earlier steps have sent.
    std::string Heard() { return std::exchange(heard, {}); }
    // Rests on the first place until the press is no click any more, then takes a frame for each of the
    // others.
    std::string SlowDrag(const std::vector<Vec2f>& places)
    {
        map.Press(places.front());
        Play(0.4);
        // Drops what the press and the rest have sent, so the result starts with the first move.
        heard.clear();
        for (size_t i = 1; i < places.size(); i++)
            map.Hover(places[i]);
        map.Release(places.back());
        return Heard();
    }
    // What follows the press on the skill, but for the DragMove of each frame.
    std::string Aim(Vec2f place)
    {
        map.Press(*PlaceOfControl("skillDrag"));
        map.Hover(place);
        map.Hover(place);
        map.Release(place);
        // One DragMove comes for each frame of the drag; without them the expected text does not
        // depend on how many frames there were.
        return Text::Replace(Heard(), "DragMove ", "");
    }

private:
    // Notes a message by its name, with its payload in brackets. There is a handler for each kind
    // of payload that the input sends: none, a number, a text, a record or a raw value.
    void Hear(Qel::SystemValue message, const std::string& name)
    {
        const auto note = [this, name](const std::string& what) { heard += name + "(" + what + ") "; };
        Page().Receive(message, [this, name] { heard += name + " "; });
        Page().Receive(message, [note](int32_t number) { note(std::to_string(number)); });
        Page().Receive(message, [note](const std::string& text) { note(text); });
        // The members are joined by spaces, so a GoTo with two cells reads GoTo(-10,-2 -5,3).
        Page().Receive(message, [note](const Json& record) {
            std::string members;
            for (size_t i = 0; i < record.Count(); i++)
                members += (i > 0 ? " " : "") + record.At(i).ToText();
            note(members);
        });
        // Raw values mean different things, and the name tells which: a packed cell for Move and
        // HandleSelectNode, the id of a building for names that end in Build, written as its cell,
        // and otherwise a unit, noted only as "squad".
        Page().Receive(message, [note, name](const Value& value) {
            using Qel::Corvane::Logic::SerializeInt::Byte2Vector;
            if (name == "Move" || name == "HandleSelectNode")
                note(Qel::MathTools::ToString(Byte2Vector(value)));
            else if (name.ends_with("Build"))
                note(Qel::MathTools::ToString(Qel::BigGameService::single()->FindBuild(value)->Offset()));
            else
                note("squad");
        });
    }

    std::string heard;
};

Vec2f At(Vec2i cell)
{
    return Hands::PlaceOfCell(cell);
}

}

TEST(BattleInput, TapsAndDragsGiveTheirMessagesInOrder)
{
    PlayFresh([] {
        HeardBattle game;
        // More than full, so that its troops stay the same.
        game.Site(keep).BattleProp.Health = 70;
        // What one frame of a drag from the keep sends: step over the keep itself, aimed and
        // SelectBuild(None) over another site, and aimed and CancelSelectBuild where there is no
        // site. 70 is the health set above.
        const std::string step = "DragMove SelectBuild(70) ", aimed = step + "StartSelectBuild ";

        game.map.Press(At(keep));
        game.Wait(3);
        game.map.Release(At(keep));
        EXPECT_EQ(game.Heard(), "DragStart SelectBuild(70) SelectBuild(70) Click ClickBuild(-10,-2 base 1) "
                                "EndSelectBuild DragEnd ");
        // This site is not the player's, so a tap selects nothing and sends no ClickBuild.
        game.map.Tap(north);
        EXPECT_EQ(game.Heard(), "DragStart Click DragEnd ");

        EXPECT_EQ(game.SlowDrag({At(keep), At(grass), At(north)}),
                  aimed + "CancelSelectBuild " + aimed +
                      "SelectBuild(None) GoTo(-10,-2 -5,3) EndSelectBuild DragEnd ");
        // Let go over the keep again, so no GoTo follows although the drag had reached another
        // site.
        EXPECT_EQ(game.SlowDrag({At(keep), At(north), At(keep)}),
                  aimed + "SelectBuild(None) " + step + "EndSelectBuild DragEnd ");
        EXPECT_EQ(game.SlowDrag({At(keep), At(north), {-5000, 9000}}),
                  aimed + "SelectBuild(None) " + aimed + "CancelSelectBuild EndSelectBuild DragEnd ");
        // A drag that starts at a site of somebody else selects nothing and orders nothing.
        EXPECT_EQ(game.SlowDrag({At(north), At(south)}), "DragMove DragEnd ");
    });
}

TEST(BattleInput, AQuickDragFromRoofToRoofSendsTroopsAndOpensNoMenu)
{
    PlayFresh([] {
        HeardBattle game;
        // Both ends lie beside the point of their cell, by 70 pixels here and by 25 and 35 at the
        // release, and still have to count for their sites.
        game.map.Press(At(keep) + Vec2f{0, 70});
        game.map.Hover(At(grass));
        game.map.Release(At(south) + Vec2f{25, 35});
        // Kept in a variable, since Heard empties the record and two checks need the same text.
        const std::string heard = game.Heard();
        EXPECT_THAT(heard, EndsWith("GoTo(-10,-2 -4,-4) EndSelectBuild DragEnd "));
        EXPECT_THAT(heard, Not(HasSubstr("Click")));
    });
}

namespace {

// The rate is a template parameter because PlayFresh takes a plain function pointer and passes no
// arguments.
template <int framesASecond>
void FlickToEveryNeighbour()
{
    HeardBattle game(1, {framesASecond});
    for (int32_t map = 1; map <= 3; map++)
    {
        if (map > 1)
            game.Enter(map);
        game.Listen();
        const Vec2i own = game.Match().player->baseBuild->GetPosition();
        std::vector<Vec2i> sites = {own};
        for (const auto& [neighbour, road] : Qel::RoadService::single()->GetRoads(own))
            sites.push_back(neighbour);
        // The player's own site comes first and the loop below starts after it, so without a
        // neighbour nothing would be tested.
        ASSERT_GT(sites.size(), 1u);
        ASSERT_TRUE(game.map.ZoomOutTo(sites));
        // Each neighbour gets 24 flicks: four durations, three shares of a frame and two fingers.
        // At 15 frames a second a frame lasts 0.067 s, so flicks of 0.03 and 0.05 s are over
        // within one; a share of 0.4 is then 0.027 s.
        for (size_t i = 1; i < sites.size(); i++)
            for (const double seconds : {0.03, 0.05, 0.134, 0.3})
                for (const double share : {0.0, 0.4, 0.8})
                    for (const int finger : {0, 1})
                    {
                        game.Heard();
                        game.Flick(At(own), At(sites[i]), seconds, share / framesASecond, finger);
                        EXPECT_THAT(game.Heard(), HasSubstr(Format("GoTo({0},{1} {2},{3})", own.x, own.y,
                                                                   sites[i].x, sites[i].y)))
                            << "map " << map << ", " << seconds << " s, " << share << ", finger " << finger;
                    }
    }
}

}

TEST(BattleInput, AFlickSendsTroopsAtEveryFrameRate)
{
    // The step of the clock is set when the program is opened, so each rate needs a game of its
    // own.
    PlayFresh(FlickToEveryNeighbour<15>);
    PlayFresh(FlickToEveryNeighbour<30>);
    PlayFresh(FlickToEveryNeighbour<60>);
}

TEST(BattleInput, ABuildThatIsLostDuringTheDragSendsNobody)
{
    PlayFresh([] {
        HeardBattle game;
        game.map.Press(At(keep));
        game.Wait(2);
        game.map.Hover(At(north));
        // The keep changes hands while the button is still down, so its owner at the press must
        // not decide what the release does.
        game.Site(keep).NodeProp.Account = 2;
        game.map.Release(At(north));
        EXPECT_THAT(game.Heard(), Not(HasSubstr("GoTo")));
    });
}

TEST(BattleInput, ADragThatThePlayerDidNotEndOrdersNothing)
{
    PlayFresh([] {
        HeardBattle game;
        // Input::ReleaseAll ends the press in place of the player, so the release that comes later
        // must not finish the drag.
        const auto lose = [&](Vec2f from, Vec2f to, int frames) {
            game.map.Press(from);
            game.map.Hover(to);
            game.Wait(frames);
            Input::ReleaseAll();
            game.Wait(2);
            game.map.Release(to);
            return game.Heard();
        };
        // Without a wait the press could still count as a click; 30 frames are half a second,
        // longer than SlowDrag rests to rule that out.
        for (const int frames : {0, 30})
        {
            EXPECT_THAT(lose(At(keep), At(north), frames), Not(HasSubstr("GoTo")));
            EXPECT_THAT(lose(At(keep), At(keep), frames), Not(HasSubstr("Click")));
            EXPECT_THAT(lose(*game.PlaceOfControl("skillDrag"), At(north), frames),
                        Not(HasSubstr("HandleSelectBuild")));
        }
        // An ordinary drag has to work afterwards, so the broken ones have left nothing behind.
        EXPECT_TRUE(game.map.SendTroops(keep, north));
        EXPECT_THAT(game.Heard(), HasSubstr("GoTo"));
    });
}

TEST(BattleInput, ASkillIsCastOnlyOnABuildASquadOrARoad)
{
    PlayFresh([] {
        HeardBattle game;
        EXPECT_EQ(game.Aim(At(north)), "DragStart HandleSelectTarget HandleSelectBuild(-5,3) DragEnd ");
        EXPECT_EQ(game.Aim(At(road)), "DragStart HandleSelectTarget HandleSelectNode(-7,0) DragEnd ");
        EXPECT_EQ(game.Aim(At(grass)), "DragStart DragEnd ");

        // Let go in motion.
        game.Flick(*game.PlaceOfControl("skillDrag"), At(north), 0.1, 0);
        // Flick does not go through Aim, so the DragMoves are still in the record and only a part
        // is compared.
        EXPECT_THAT(game.Heard(), HasSubstr("HandleSelectBuild(-5,3)"));

        game.Match().MoveOwn("-10,-2", "-5,3", 1);
        ASSERT_TRUE(game.PlayUntil(
            [] { return !Qel::BigGameService::single()->Get(road)->unitElements.empty(); }, 9));
        // The same node as before, but with a squad on it the squad is chosen and not the road.
        EXPECT_EQ(game.Aim(At(road)), "DragStart HandleSelectTarget HandleSelectUnit(squad) DragEnd ");
    });
}

TEST(BattleInput, NeitherTheSiteAtTheOriginNorTheLandUnderTheButtonMakesATarget)
{
    PlayFresh([] {
        HeardBattle game(2);
        EXPECT_EQ(game.Aim(At({-10, -1})), "DragStart DragEnd ");

        // Pulls a site under the skill's button.
        const Vec2f button = *game.PlaceOfControl("skillDrag");
        const Vec2i site = {8, -4}, land = {3, -1};
        game.LookAt({3, -1});
        // Each drag covers 0.7 of the way that is left, so six would leave 0.3^6, less than a
        // thousandth, if the land followed exactly. The check below allows 30 pixels.
        for (int pulls = 0; pulls < 6; pulls++)
            game.Drag(At(land), At(land) + (button - At(site)) * 0.7f);
        ASSERT_LT(Length(At(site) - button), 30);
        game.Heard();
        // The skill is let go on its own button, so the site that now lies beneath it must not be
        // chosen.
        EXPECT_EQ(game.Aim(button), "DragStart DragEnd ");
    });
}

TEST(BattleInput, EverySiteOfEveryMapCanBeBroughtOutFromUnderTheFrame)
{
    PlayFresh([] {
        PlayedBattle game;
        for (int32_t map = 1; map <= 12; map++)
        {
            game.Enter(map);
            for (const auto& site : game.Match().bList)
            {
                const std::string cell = Qel::MathTools::ToString(site->GetPosition());
                game.Page().Trigger(CoreSystemEvent::Ids().SetCenter, cell);
                EXPECT_TRUE(game.map.CanReach(site->GetPosition())) << map << ": " << cell;
                EXPECT_LT(At(site->GetPosition()).y, 540)
                    << "its plate is hidden on map " << map << ": " << cell;
            }
            game.map.Hover({640, 360});
            for (int zoom = 1; zoom <= 12; zoom++)
            {
                // Each turn changes the zoom, so the player's base is centred anew before its
                // reach is checked.
                game.Wheel(-1);
                game.Wait(2);
                // Hides the constant of the same name, which is a cell of the first map.
                const Vec2i keep = game.Match().player->baseBuild->GetPosition();
                game.Page().Trigger(CoreSystemEvent::Ids().SetCenter, Qel::MathTools::ToString(keep));
                EXPECT_TRUE(game.map.CanReach(keep)) << map << " at " << Qel::SystemInput::Get().process;
            }
        }
    });
}

TEST(BattleInput, ADropOnANumberGoesToItsBuildingWhereverItStands)
{
    PlayFresh([] {
        HeardBattle game(12);
        game.map.Hover({640, 360});
        for (int turns = 0; turns < 30; turns++)
            game.Wheel(-1);
        game.Play(1);
        const Vec2i own = game.Match().player->baseBuild->GetPosition();
        int moved = 0;
        for (const auto& site : game.Match().bList)
        {
            const Vec2i cell = site->GetPosition();
            const auto& panel = *Qel::BigGameService::single()->FindBuild(cell)->Panel;
            const Vec2f number = panel.plate->ToPixels({});
            // Left out are the player's own site, hidden panels and numbers beneath the interface,
            // where a drop would not reach the map.
            if (cell == own || !panel.common->IsActive() || Pointer::IsOverInterface(number))
                continue;
            moved += panel.turn;
            EXPECT_THAT(game.SlowDrag({At(own), number}),
                        HasSubstr(Format("GoTo({0},{1} {2},{3})", own.x, own.y, cell.x, cell.y)));
        }
        // Without some panels that have been turned, the drops above would not show that a number
        // is found away from its usual place.
        EXPECT_GT(moved, 2);
    });
}

TEST(BattleInput, RightClicksMoveOrAttack)
{
    PlayFresh([] {
        HeardBattle game;
        for (const Vec2i cell : {grass, keep, north})
            game.RightClick(cell);
        EXPECT_EQ(game.Heard(), "Move(-6,-1) Move(-10,-2) AttackBuild(-5,3) ");

        game.Match().MoveOwn("-10,-2", "-5,3", 1);
        ASSERT_TRUE(game.PlayUntil(
            [] { return !Qel::BigGameService::single()->Get(road)->unitElements.empty(); }, 9));
        game.RightClick(road);
        // Puts the squad on the other side, so the same right click that gave Move(-7,0) now gives
        // AttackUnit.
        game.Match().uList.front()->MapProp.Identity = 2;
        game.RightClick(road);
        game.Press(Key::Escape);
        EXPECT_EQ(game.Heard(), "Move(-7,0) AttackUnit(squad) GameBack ");
    });
}

TEST(BattleInput, TheLandFollowsThePointerAndGlidesOn)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter(12);
        game.LookAt(game.Match().player->baseBuild->GetPosition());
        const Vec2i land = game.Match().player->baseBuild->GetPosition() + Vec2i{-3, 0};
        const Vec2f start = At(land), pull = {-200, -100};
        game.Drag(start, start + pull);
        game.Play(1);
        // The land need not stop exactly where the pointer did; 45 pixels are allowed for gliding
        // on.
        EXPECT_LT(Length(At(land) - (start + pull)), 45);

        const Vec2f rest = At(land);
        game.map.Press(rest);
        // Moves 10 pixels a frame and lets go at 60 without a rest, so the land is still in motion
        // at the release.
        for (int i = 1; i <= 5; i++)
            game.map.Hover(rest + Vec2f{-10, 0} * float(i));
        game.map.Release(rest + Vec2f{-60, 0});
        game.Play(2);
        // The pointer went only 60 pixels to the left, so more than 20 have to come from gliding.
        EXPECT_LT(At(land).x, rest.x - 80);
    });
}
