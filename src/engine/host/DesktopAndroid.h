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
// "calls" names what is called on the newest listener of that class that has such a method, "after" how many
// seconds later. Among its values, "$0" stands for the first argument of the call, and so on. A static
// field is written like a method. What the settings don't name fails.
class DesktopAndroid final : public Android
{
public:
    Result<Value> StaticField(std::string_view className, std::string_view field) override;
    Result<Value> CallStatic(std::string_view className, std::string_view method,
                             ValueArray arguments) override;
    Result<Value> Call(const Value& object, std::string_view method, ValueArray arguments) override;
    void RunOnUiThread(std::function<void()> job) override;

private:
    // By class and method.
    std::map<std::pair<std::string, std::string>, Object::Callback> listeners;
};
