/*
 * Checks how a rectangular window over the map keeps the blocks under it registered, through
 * moves, level switches and reconnects. The test class overrides the hooks for nodes and
 * locations, so registrations end up in a set and area reports in a list. A window given before
 * the level is confirmed is remembered and registers at the confirmation. Blocks are 20 wide at
 * level 1 and 40 at level 2.
 */
#include "game/mapdata/blocks/Render.h"

#include "engine/base/Log.h"
#include "framework/core/LogTools.h"
#include "tests/support/TestAssets.h"

#include <gmock/gmock.h>

#include <random>
#include <unordered_set>

using namespace Qel;
using namespace Qel::MapData;
using testing::ElementsAre;
using testing::UnorderedElementsAre;
using Cells = std::unordered_set<Vec2i>;

namespace {

// Keeps the registrations as the block service does.
class Window : public Render
{
public:
    // The bound pair is half a block, so level 1 puts centres at 10, 30, -10 and so on.
    Window() : Render(0, nullptr) { BindBlock({10, 10}); }
    using Render::Direction;
    using Render::ListenerNode;
    using Render::ToDirection;

    Cells registered;
    std::vector<std::pair<char, Vec2i>> locations;

private:
    void ListenerNode(Vec2i center, Vec2i) override { registered.insert(center); }
    void RemoveNode(Vec2i center) override { registered.erase(center); }
    void AddLocation(Vec2i center) override { locations.emplace_back('+', center); }
    void RemoveLocation(Vec2i center) override { locations.emplace_back('-', center); }
};

}

TEST(Render, PlacesAPositionInItsBlock)
{
    using enum BlockDirection;
    Window window;
    EXPECT_EQ(window.ComputeBlock({5, 5}), Vec2i()) << "no level yet";
    window.OnSwitchLevel(1);
    // A corner on a border belongs to the block on the window's side: 20 as the right top gives
    // 10, as the left bottom 30. As a plain centre, a border goes away from zero, so 20 gives 30
    // and -20 gives -30. Zero gives 10 in both corner cases.
    const std::tuple<int32_t, BlockDirection, int32_t> cases[] = {
        {5, Center, 10},        {15, Center, 10},     {25, Center, 30},   {20, RightTop, 10},
        {20, LeftBottom, 30},   {20, Center, 30},     {-5, Center, -10},  {-15, Center, -10},
        {-20, LeftBottom, -10}, {-20, RightTop, -30}, {-20, Center, -30}, {0, RightTop, 10},
        {0, LeftBottom, 10}};
    for (const auto& [value, corner, centre] : cases)
        EXPECT_EQ(window.ComputeBlock({value, value}, corner), (Vec2i{centre, centre})) << value;
    EXPECT_EQ(window.Direction({10, 10}, {35, -15}, 20), RightBottom);
    EXPECT_EQ(window.ToDirection({10, 10}, RightBottom), (Vec2i{30, -10}));
    window.BindBlock({0, 10});
    window.OnSwitchLevel(2);
    // An axis bound to zero stays at 0. On the other, 45 falls in 40..80, whose centre is 60.
    EXPECT_EQ(window.ComputeBlock({25, 45}), (Vec2i{0, 60}));
}

TEST(Render, KeepsExactlyTheBlocksUnderItRegistered)
{
    Window window;
    window.OnSwitchLevel(1);
    std::mt19937 random(3);
    // The remainder runs from 0 to 2 * reach, so the result covers -reach to reach with both ends
    // included.
    const auto near = [&](int reach) { return static_cast<int32_t>(random() % (2 * reach + 1)) - reach; };
    // A corner on a border belongs to the block inside the window; 0 always belongs to the block above it.
    const auto centreOf = [](int32_t edge, double inward) {
        // The half unit moves an edge off the border before rounding down: 20 + 0.5 gives 30,
        // while 20 - 0.5 gives 10.
        return static_cast<int32_t>(std::floor((edge + (edge == 0 ? 0.5 : inward)) / 20)) * 20 + 10;
    };
    Vec2i at;
    for (int step = 0; step < 3000; ++step)
    {
        at = {std::clamp(at.x + near(12), -90, 90), std::clamp(at.y + near(12), -90, 90)};
        const Vec2i half{32 + near(31), 32 + near(31)};
        window.ListenerNode(at, 2 * half.x, 2 * half.y);
        const Vec2i low{centreOf(at.x - half.x, 0.5), centreOf(at.y - half.y, 0.5)},
            high{centreOf(at.x + half.x, -0.5), centreOf(at.y + half.y, -0.5)};
        Cells under;
        for (int x = low.x; x <= high.x; x += 20)
            for (int y = low.y; y <= high.y; y += 20)
                under.insert({x, y});
        // Window changes add and remove single blocks, so one missed removal would show here and
        // in later steps.
        ASSERT_EQ(window.registered, under) << step;
    }
}

TEST(Render, AWindowWaitsForTheServersSwitch)
{
    const TestAssets assets({{"logsettings", AssetKind::Settings, R"({"info": true})"}});
    // The settings that turn on info messages must be loaded before the switch, or the line
    // counted below would not be captured.
    LogTools::LoadSettings();
    const Log::Capture log;
    Window window;
    window.ListenerNode({10, 10}, 4, 4);
    EXPECT_THAT(window.registered, ElementsAre());
    window.OnSwitchLevel(1);
    EXPECT_THAT(std::exchange(window.registered, {}), ElementsAre(Vec2i{10, 10}));

    window.PreCenterSize({30, 10}, 4, 4, 2);
    window.SwitchLevel(2);
    window.ListenerNode({50, 10}, 4, 4);
    EXPECT_THAT(window.registered, ElementsAre()) << "of the new level";
    window.OnSwitchLevel(2);
    // The latest window counts, not the one prepared for the switch: 50 lies in 40..80 and gives
    // 60, whereas 30 would have given 20.
    EXPECT_THAT(std::exchange(window.registered, {}), ElementsAre(Vec2i{60, 20}));
    EXPECT_EQ(log.Count("[ Render ] switch level::2:(20, 20)(50, 10):(4, 4)"), 1u);

    window.OnReady(true);
    // Being ready again withdraws the confirmed level, so even a value with all sixteen low bits
    // set does not contain it.
    EXPECT_FALSE(window.ContainLevel(0xffff));
    window.OnSwitchLevel(2);
    EXPECT_THAT(window.registered, ElementsAre(Vec2i{60, 20})) << "again after a reconnect";
    EXPECT_TRUE(window.ContainLevel(2));
    // The answers agree with a bit mask: 5 is 4 + 1 and lacks the bit of level 2.
    EXPECT_FALSE(window.ContainLevel(5));
    EXPECT_FALSE(window.ContainLevel(0));
}

// The service forgets its blocks at each switch that it is sent.
TEST(Render, AsksAgainAfterEachConfirmation)
{
    Window window;
    window.PreCenterSize({10, 10}, 4, 4, 1);
    const std::function<void()> confirmations[] = {
        [&] { window.OnSwitchLevel(1); }, [&] { window.OnSwitchMap("m"); }, [&] { window.OnSwitchLevel(1); }};
    for (const auto& confirm : confirmations)
    {
        confirm();
        // Emptying the set plays the service's part. The window has not moved, so the block
        // returns only if the confirmation makes it register afresh.
        EXPECT_THAT(std::exchange(window.registered, {}), ElementsAre(Vec2i{10, 10}));
    }
}

TEST(Render, ReportsTheWatchedBlocksThatAnAreaTouches)
{
    Window window;
    window.OnSwitchLevel(1);
    // This window spans 15..25 on both axes and so watches the four blocks centred on 10 and 30.
    window.ListenerNode({20, 20}, 10, 10);
    window.OnAddLocation({2, 2, 3, 3});
    window.OnAddLocation({35, 35, 1, 1});
    // The area ends at 0, which counts as part of the block centred on 10. The block on its other
    // side is not watched and gives no report.
    window.OnRemoveLocation({-5, -5, 5, 5});
    window.OnChangeLocation();
    // The second call adds nothing, because the first has already handed out the collected areas.
    window.OnChangeLocation();
    using testing::Pair;
    EXPECT_THAT(window.locations,
                ElementsAre(Pair('-', Vec2i{10, 10}), Pair('+', Vec2i{10, 10}), Pair('+', Vec2i{30, 30})));
}
