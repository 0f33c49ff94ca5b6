/*
 * Lets the device give one prepared answer per case and checks which channel ChannelManager
 * settles on. Init returns a task that the test drives with frames. Unless a usable answer for a
 * known channel comes in time, the channel and id stay empty.
 */
#include "framework/shell/device/ChannelManager.h"

#include "engine/base/Clock.h"
#include "engine/host/Device.h"
#include "engine/tree/Frame.h"
#include "tests/support/TestAssets.h"

#include <gmock/gmock.h>

using namespace Qel;

TEST(ChannelManager, TakesWhatTheDeviceTells)
{
    const TestAssets assets({{"channelsettings", AssetKind::Settings,
                              R"({"channels": [{"channel": "steam", "id": "old", "single": false},
                                               {"channel": "steam", "id": "steam", "single": true}]})"}});
    const struct
    {
        std::string answer;
        std::string channel;
        std::string id;
    } cases[] = {
        {R"({"calls": {"onResult": ["steam", "7"]}, "after": 1})", "steam", "7"},
        {R"({"calls": {"onResult": ["steam", ""]}})", "steam", "steam"},
        {R"({"calls": {"onResult": ["shop", "7"]}})", "", ""},
        {R"({"calls": {"onResult": ["steam"]}})", "", ""},
        {R"({"calls": {"onResult": ["steam", "7"]}, "after": 9})", "", ""},
        {R"({"fails": "no channel"})", "", ""},
    };
    // Half a second a frame turns the limit of five seconds into ten frames, and the bound of 13
    // leaves a few for starting and finishing.
    Clock::SetStep(0.5);
    for (const auto& [answer, channel, id] : cases)
    {
        DeviceSettings settings;
        settings.android =
            Json::ParseOrMissing(R"({"com.tavrix.channel.ChannelSDK": {"GetChannel": )" + answer + "}}");
        Device::Use(settings);
        const Task<> asked = ChannelManager::Init();
        int frames = 0;
        for (; !asked.IsDone() && frames < 100; frames++)
            Frame::Run();
        EXPECT_LE(frames, 13) << "5 seconds at most: " << answer;
        // Twenty more frames are ten more seconds, enough for the answer with "after": 9 to come
        // in late. It must not change the result any more.
        for (int i = 0; i < 20; i++)
            Frame::Run();
        EXPECT_EQ(ChannelManager::Info().channel, channel) << answer;
        EXPECT_EQ(ChannelManager::Info().id, id) << answer;
        EXPECT_EQ(ChannelManager::Info().single, channel == "steam") << "the later record counts";
    }
    Device::Use({});
    Clock::SetStep(0);
}
