/*
 * Registers a provider that writes all it receives into a vector of strings, then checks what
 * AnalyticsManager hands over and when. Events wait in a queue until Send is called or enough
 * frames have run, while a purchase reaches the provider at once. The manager is static and
 * outlives each test, so the fixture empties it before registering its own provider and again at
 * the end.
 */
#include "framework/shell/device/AnalyticsManager.h"

#include "engine/base/Clock.h"
#include "engine/host/Device.h"
#include "engine/tree/Frame.h"
#include "tests/support/TestAssets.h"

#include <gmock/gmock.h>

#include <thread>

using namespace Qel;
using testing::ElementsAre;

namespace {

// Notes all it is told, and fails at events named "bad".
class Diary final : public AnalyticsAdapt
{
public:
    explicit Diary(std::vector<std::string>& lines) : lines(lines) {}

    void Event(const std::string& type, const AnalyticsParam& param) override
    {
        // Thrown before Note, so a failing event leaves no line. The first test puts one between
        // two good events to see that the later one still arrives.
        if (type == "bad")
            throw std::runtime_error("no such event");
        Note(type, param);
    }
    void Purchase(const std::string& productId, float price, const AnalyticsParam& param) override
    {
        Note(productId + " for " + std::to_string(int(price)), param);
    }

private:
    void Note(std::string line, const AnalyticsParam& param)
    {
        // Parameters follow in the order of their container, each as " name=value". A logout with
        // its defaults thus reads "logout Channel=steam Device=Box Platform=Test Version=1.2".
        for (const auto& [name, value] : param)
            line += " " + name + "=" + value.ToText();
        lines.push_back(line);
    }

    std::vector<std::string>& lines;
};

class AnalyticsTest : public testing::Test
{
protected:
    AnalyticsTest()
    {
        DeviceSettings device;
        device.version = "1.2";
        device.platform = "Test";
        device.model = "Box";
        Device::Use(device);
        AnalyticsManager::Init();
        AnalyticsManager::Send(); // what others left
        AnalyticsManager::Register(AnalyticsProvider::Engine, std::make_unique<Diary>(lines));
    }
    ~AnalyticsTest() override
    {
        // The diary writes through a reference to `lines`, so whatever still waits is sent here,
        // while that member exists.
        AnalyticsManager::Send();
        AnalyticsManager::Init();
        Device::Use({});
    }

    // Members are built before the constructor's body runs, so the settings are in place when Init
    // is called there.
    const TestAssets assets{{{"analyticssettings", AssetKind::Settings, "{}"}}};
    std::vector<std::string> lines;
};

}

TEST_F(AnalyticsTest, EventsCarryTheDefaultsButNoTokens)
{
    AnalyticsManager::RegisterDefault("Channel", "steam");
    EXPECT_THROW(AnalyticsManager::RegisterDefault("Channel", "tap"), std::logic_error);
    AnalyticsManager::Event("logout");
    AnalyticsManager::Event("bad");
    AnalyticsManager::Event(
        "jump",
        {{"Version", "own"}, {"Token", "secret"}, {"param", Value::Map({{"token", "secret"}, {"map", 7}})}});
    AnalyticsManager::Purchase("gold", 5, {{"token", "secret"}});
    // The three events still wait, and only the purchase is here. It carries no defaults, and its
    // token keeps the name but loses the value.
    EXPECT_THAT(lines, ElementsAre("gold for 5 token="));
    AnalyticsManager::Send();
    EXPECT_THAT(lines,
                ElementsAre("gold for 5 token=", "logout Channel=steam Device=Box Platform=Test Version=1.2",
                            testing::AllOf(testing::StartsWith("jump Channel=steam Device=Box"),
                                           testing::HasSubstr("Version=own"),
                                           testing::Not(testing::HasSubstr("secret")))));

    // What is told while ignoring is dropped, not postponed: the Send after the switch back finds
    // nothing, and the count stays at three.
    AnalyticsManager::SetIgnore(true);
    AnalyticsManager::Event("logout");
    AnalyticsManager::Purchase("gold", 5, {});
    AnalyticsManager::SetIgnore(false);
    AnalyticsManager::Send();
    EXPECT_EQ(lines.size(), 3u);
}

TEST_F(AnalyticsTest, TheNewestThousandWaitForTheNextSending)
{
    Clock::SetStep(1);
    AnalyticsManager::Init();
    AnalyticsManager::Register(AnalyticsProvider::Engine, std::make_unique<Diary>(lines));
    std::vector<std::thread> threads;
    // Four threads with 300 events each make 1200, and "late" makes 1201. With room for 1000 the
    // oldest 201 have to go, so "late" must be the last line.
    for (int i = 0; i < 4; i++)
        threads.emplace_back([] {
            for (int j = 0; j < 300; j++)
                AnalyticsManager::Event("early");
        });
    for (std::thread& thread : threads)
        thread.join();
    AnalyticsManager::Event("late");
    Frame::Run();
    EXPECT_TRUE(lines.empty());
    for (int i = 0; i < 11; i++)
        Frame::Run();
    ASSERT_EQ(lines.size(), 1000u);
    EXPECT_THAT(lines.back(), testing::StartsWith("late"));
    Clock::SetStep(0);
}
