/*
 * Runs the Android bridge on the desktop, where the settings' JSON stands in for the Java side.
 * Calls are looked up there by class and method; answers to a listener come later, while frames
 * run and the clock moves by its fixed step.
 */
#include "engine/host/Android.h"

#include "engine/base/Clock.h"
#include "engine/host/Device.h"
#include "engine/tree/Frame.h"

#include <gmock/gmock.h>

TEST(Android, TheDesktopAnswersFromTheSettings)
{
    Clock::SetStep(0.1);
    DeviceSettings settings;
    settings.android = Json::ParseOrMissing(R"({
        "com.example.Channel": {
            "GetChannel": { "calls": { "onResult": ["official", 7] }, "after": 0.15 },
            "GetInstance": { "returns": { "class": "com.example.Channel" } },
            "Login": { "fails": "no such account" }
        }
    })");
    Device::Use(settings);
    Android& android = Android::Get();

    std::string channel;
    int id = 0;
    const Value listener =
        Android::Listener("com.example.Listener", {{"onResult", [&](const ValueArray& answer) {
                                                        channel = answer.at(0).ToText();
                                                        id = answer.at(1).ToInt32();
                                                    }}});
    const auto instance = android.CallStatic("com.example.Channel", "GetInstance");
    ASSERT_TRUE(instance);
    EXPECT_TRUE(android.Call(*instance, "GetChannel", {listener}));
    // With a step of 0.1 and a delay of 0.15 the answer must still be out after two frames and in
    // after six.
    Frame::Run();
    Frame::Run();
    EXPECT_EQ(channel, "") << "not before its delay";
    for (int i = 0; i < 4; i++)
        Frame::Run();
    EXPECT_EQ(channel, "official");
    EXPECT_EQ(id, 7);

    EXPECT_EQ(android.CallStatic("com.example.Channel", "Login").ErrorText(), "no such account");
    // An unknown class and a value that is no object give an empty result.
    EXPECT_FALSE(android.CallStatic("com.example.Other", "Login"));
    EXPECT_FALSE(android.Call(Value(3), "Login"));
    // Settings and clock step are global and would reach into later tests.
    Device::Use({});
    Clock::SetStep(0);
}
