/*
 * Feeds values to the bars and plates drawn over units and buildings, and checks colours, sprites,
 * fill and visibility. Some values go in through InfoBar and are read from the bar inside it,
 * which shows that they are passed on. Timed pieces are checked by playing seconds, and these add
 * up within a test. The fixture sets the language and a name before each test, because the status
 * tests compare whole texts.
 */
#include "engine/view/ui/graphics/Image.h"
#include "framework/core/texts/Localization.h"
#include "game/battlefield/bars/InfoBar.h"
#include "game/battlefield/bars/SimpleBar.h"
#include "game/battlefield/bars/SkillBar.h"
#include "tests/game/battlefield/OverlaysTest.h"

namespace {

class BarsTest : public OverlaysTest
{
protected:
    // The title is bound by its initializer before this body runs, so it can be named here. The
    // language belongs to a shared instance and one test below changes it, so it is set again each
    // time.
    BarsTest() : OverlaysTest("bars/Bars.json")
    {
        Qel::Localization::Instance().Refresh("English");
        title.SetName("Maren");
    }

    const std::string& Text() const { return title.text->GetText(); }

    TitleBar& title = The<TitleBar>();
};

}

TEST_F(BarsTest, AnEmptyHealthBarHidesItsGroove)
{
    auto& bar = The<HealthBar>();
    bar.SetHealth(0);
    EXPECT_EQ(bar.bg->GetColor().a, 0);
    // Health above nothing has to bring the groove's own colour back, not just stop hiding it.
    The<InfoBar>().SetHealth(0.5f);
    EXPECT_EQ(bar.bg->GetColor(), bar.bgColor);
    bar.Set(Identity::Green, Group::None, Relation::Enemy);
    // Relation::None leaves the colour of the relation set before it.
    bar.Set(Identity::Green, Group::None, Relation::None);
    EXPECT_EQ(bar.health->GetColor(), bar.enemy);
}

TEST_F(BarsTest, EachLivingMemberHasABarOverIt)
{
    auto& bars = The<HealthsBar>();
    const UnitElement& unit = March(1);
    // The camera goes to the unit because the bars are placed in screen coordinates.
    battle.space->FreeCamera->SetPosition(unit.GetPosition());
    Play(1);
    // Seven bars first, then three healths, so that the surplus has to go as well. The member with
    // 0 gets no bar but keeps its place in the list: the bar of 35 is at index 2, with a fill of
    // 0.35.
    bars.SetHealths(std::vector(7, 50));
    bars.InitHealths(std::vector{100, 0, 35});
    bars.Refresh(unit, *battle.space->Camera);
    Keep("bars");
    EXPECT_THAT(bars.Object().FindBelow<HealthBar>(),
                testing::ElementsAre(bars.list[0].Get(), bars.list[2].Get()));
    EXPECT_FLOAT_EQ(bars.list[2]->health->FillPart(), 0.35f);
    const UnitSkinItem& third = *unit.UnitSkin().list[2];
    // The bar sits at the screen height of the member's head, which is its position raised by its
    // own height.
    EXPECT_NEAR(bars.list[2]->Object().Position().y,
                battle.space->Camera->WorldToScreen(third.GetPosition() + Vec3f{0, third.height, 0}).y, 0.01);
}

TEST_F(BarsTest, AGroupGoesBeforeASide)
{
    const auto& bar = The<IconBar>();
    bar.Set(Identity::Red, Group::Royal, Relation::None);
    EXPECT_EQ(bar.icon->GetSprite(), bar.royal.Get());
    bar.Set(Identity::Red, Group::None, Relation::None);
    EXPECT_EQ(bar.icon->GetSprite(), bar.red.Get());
    // A relation alone chooses no sprite, so the icon is hidden.
    bar.Set(Identity::None, Group::None, Relation::Self);
    EXPECT_FALSE(bar.icon->Object().IsActive());
    bar.SetLevel(0);
    EXPECT_EQ(bar.level->GetText(), "1");
    // The same 0 that leaves a "1" on the icon bar hides the whole bar when it comes through
    // InfoBar.
    The<InfoBar>().SetLevel(0);
    EXPECT_FALSE(bar.show());

    const auto& player = The<PlayerBar>();
    // Here it is the other way round than for the icon: the identity, blue, wins over the red
    // group.
    player.SetRelation(Identity::Blue, Group::Red, Relation::Enemy);
    EXPECT_EQ(player.iconBg->GetColor(), player.blue);
}

TEST_F(BarsTest, TheSimpleBarShowsThePiecesThatWereFed)
{
    const auto& bar = The<SimpleBar>();
    // In the order time, health, hot, mode.
    const auto shown = [&] {
        return std::vector{bar.SimpleTimeBar->show(), bar.SimpleHealthBar->show(), bar.SimpleHotBar->show(),
                           bar.SimpleModeBar->show()};
    };
    bar.Init("tower");
    EXPECT_EQ(shown(), (std::vector{false, false, false, false}));
    bar.ShowHealth();
    // More than full counts as full and takes the colour of the end.
    bar.SetHealth(1.5f);
    bar.SetHot(0.5f);
    bar.SetMode("sword");
    EXPECT_EQ(shown(), (std::vector{false, true, true, true}));
    EXPECT_EQ(ToText(bar.SimpleHealthBar->health->GetColor()), ToText(bar.SimpleHealthBar->end));
    // A second Init clears what the first build was fed: hot and mode go. The 2 is the seconds of
    // the time bar, which still shows after one and is gone within three more.
    bar.Init("fort", 2);
    Play(1);
    EXPECT_EQ(shown(), (std::vector{true, true, false, false}));
    EXPECT_TRUE(PlayUntil([&] { return !bar.SimpleTimeBar->show(); }, 3));
}

TEST_F(BarsTest, ASkillsIconGoesByItselfUnlessItIsTimed)
{
    auto& bar = The<SkillBar>();
    // Each call plays one second, so calls in a row use up the time of a timed icon.
    const auto sizeAfterASecond = [&] {
        Play(1);
        return bar.icon->Object().LocalScale().x;
    };
    bar.Set("fire");
    EXPECT_EQ(sizeAfterASecond(), 0);
    bar.Set("fire", 0, 5);
    EXPECT_NEAR(sizeAfterASecond(), 1, 0.01);
    bar.Set("");
    // Two of the five seconds are over, and the call before has not cut the icon short.
    EXPECT_NEAR(sizeAfterASecond(), 1, 0.01);
    bar.Set("bolt", 0, 5);
    bar.Cancel();
    EXPECT_EQ(sizeAfterASecond(), 0);
}

TEST_F(BarsTest, AStatusEndsByItselfAndTheNameReturnsLater)
{
    // The last argument picks the kind without progress, whose ground is full from the start. The
    // name set next is held back: at 2.2 seconds the status is over but its text still stands, and
    // at 2.7 the name is there.
    title.SetStatus("language:start", Color(), 2, false);
    title.SetName("Tansy");
    Play(1.9f);
    EXPECT_TRUE(title.IsStatus());
    EXPECT_EQ(title.statusBg->FillPart(), 1);
    Play(0.3f);
    EXPECT_FALSE(title.IsStatus());
    EXPECT_EQ(Text(), "Start");
    Play(0.5f);
    EXPECT_EQ(Text(), "Tansy");
    EXPECT_EQ(title.statusBg->FillPart(), 0);
}

TEST_F(BarsTest, AStatusWithProgressFillsAndStays)
{
    // The fill is time passed over duration: 0.4 / 2 = 0.2 at once, and (0.4 + 0.6) / 2 = 0.5
    // after the next 0.6 seconds. At the end this kind stays, full.
    title.SetStatus("language:start", Color(), 0.4f, 2.0f);
    EXPECT_FLOAT_EQ(title.statusBg->FillPart(), 0.2f);
    Play(0.6f);
    EXPECT_NEAR(title.statusBg->FillPart(), 0.5f, 0.02);
    Play(3);
    EXPECT_TRUE(title.IsStatus());
    EXPECT_EQ(title.statusBg->FillPart(), 1);
    // 0 of 0 has to count as full, where a plain division would give no number.
    title.SetStatus("language:start", Color(), 0.0f, 0.0f);
    EXPECT_EQ(title.statusBg->FillPart(), 1);
    // The title keeps the key and not the finished text, so Refresh can write it in the new
    // language.
    Qel::Localization::Instance().Refresh("中文");
    title.Refresh();
    EXPECT_NE(Text(), "Start");
}
