#pragma once

#include "engine/base/json/Json.h"
#include "engine/host/Android.h"

// Stands in for the Android classes with the answers of the device settings:
//
//     "android": {
//         "com.example.ChannelSDK": {
//             "GetChannel": { "calls": { "onResult": ["official", "1"] }, "after": 0.5 },
//             "GetInstance": { "returns": { "class": "com.example.ChannelSDK" } },
//             "Login": { "fails": "no such account" }
//         }
//     }
//
// "calls" names what is called on the listener among the arguments, "after" how many seconds later. A static
// field is written like a method. What the settings don't name fails.
class DesktopAndroid final : public Android
{
public:
    Result<Value> StaticField(std::string_view className, std::string_view field) override;
    Result<Value> CallStatic(std::string_view className, std::string_view method,
                             ValueArray arguments) override;
    Result<Value> Call(const Value& object, std::string_view method, ValueArray arguments) override;
    void RunOnUiThread(std::function<void()> job) override;
};
