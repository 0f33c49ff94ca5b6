/*
 * Runs a game space through its start, a restart and a failed map, and checks the order in which
 * its UI space hears of them. The listener turns calls into words in one shared log, to which the
 * render callback adds its own. The fixture attaches the listener before it calls Init, since
 * "init" has to be the first entry.
 */
#include "framework/startup/scenes/BaseUISpace.h"
#include "tests/game/battlefield/ElementsTest.h"

using testing::ElementsAre;

namespace {

// A UI space without a page.
struct Listener : Qel::BaseUISpace, GameUiSpace
{
    void OnCreate() override {}
    void OnUpdate() override {}
    void OnDestroy() override {}
    void Init() override { heard.push_back("init"); }
    void Connect() override { heard.push_back("connect"); }
    void Reconnect() override { heard.push_back("reconnect"); }
    void InitSize(int32_t x, int32_t y) override { heard.push_back(Format("{0} x {1}", x, y)); }
    void SetIdentity(int32_t) override {}
    void MapLost() override { heard.push_back("lost"); }

    std::vector<std::string> heard;
};

class CoreGameSpaceTest : public ElementsTest
{
protected:
    CoreGameSpaceTest() : ElementsTest(0)
    {
        space.UiSpace = &ui;
        space.Init();
    }

    void Render(const char* map)
    {
        space.Render(map, [this] { ui.heard.push_back("rendered"); });
        Run(3);
    }

    CoreGameSpace& space = *battle.space;
    Listener& ui = *SceneObject::New("Ui")->Add<Listener>();
};

}

TEST_F(CoreGameSpaceTest, TheFirstReportConnectsAndEveryLaterOneReconnects)
{
    space.AccountFinish();
    // Both finish reports come before there is a map, yet "connect" is expected last, after
    // "rendered".
    space.MapFinish();
    Render("1");
    EXPECT_THAT(std::exchange(ui.heard, {}), ElementsAre("init", "24 x 15", "rendered", "connect"));
    // The camera limits are half the map size in whole numbers: 24 / 2 = 12 and 15 / 2 = 7.
    EXPECT_EQ(space.FreeCamera->maxWidth, 12);
    EXPECT_EQ(space.FreeCamera->maxHeight, 7);
    EXPECT_TRUE(space.GridTerrain->local);
    space.FreeCamera->SetProcess(3.5f);
    Run(5);
    EXPECT_EQ(Qel::SystemInput::Get().level, 4);

    // What stands on the map can still be destroyed after it was built again.
    const auto build = battle.MakeBuild(1, "tower", SitesOf(*space.GridTerrain)[0]);
    scene.CreateBuild(build);
    space.Restart();
    Render("1");
    space.AccountFinish();
    // The log was emptied above, so this holds what followed Restart: two reconnects, without a
    // second MapFinish.
    EXPECT_THAT(ui.heard, ElementsAre("24 x 15", "rendered", "reconnect", "reconnect"));
    EXPECT_EQ(Active<GridTerrain>().size(), 1u);
    scene.DestroyBuild(build);
    Run(3);
    ExpectNothingLeft();
}

TEST_F(CoreGameSpaceTest, AMapWithoutATerrainIsLost)
{
    Render("nowhere");
    space.MapFinish();
    EXPECT_THAT(ui.heard, ElementsAre("init", "lost"));
}
