#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/host/Android.h"
#include "engine/host/Device.h"
#include "engine/run/Task.h"
#include "engine/tree/Frame.h"
#include "framework/bridges/kits/KitSettings.h"
#include "tests/support/TestAssets.h"

#include <gmock/gmock.h>

#include <thread>

// The program's frame with some settings, and Android classes that answer as given.
class KitRun
{
public:
    KitRun(const std::map<std::string, std::string>& settings, std::string_view android)
        : assets(Entries(settings))
    {
        Log::SetConsole(false);
        Clock::SetStep(0.5);
        Frame::Start();
        Android::Use(nullptr);
        DeviceSettings device;
        device.android = *Json::Parse(android);
        Device::Use(device);
        Qel::KitSettings::Get().delay = 0;
    }
    ~KitRun()
    {
        Android::Use(nullptr);
        Frame::Finish();
        Clock::SetStep(0);
        Log::SetConsole(true);
    }

    // For what a kit answers from its own thread. The clock stands nearly still, so that no time limit ends.
    template <class T>
    static T Await(Task<T> task)
    {
        return RunOut(task, 1e-9);
    }
    // For what only a time limit ends.
    template <class T>
    static T RunOut(Task<T> task, double step = 0.5)
    {
        Clock::SetStep(step);
        for (; !task.IsDone(); std::this_thread::yield())
            Frame::Run();
        return task.Result();
    }

    const Log::Capture log;

private:
    static std::vector<PackEntry> Entries(const std::map<std::string, std::string>& settings)
    {
        std::vector<PackEntry> entries;
        for (const auto& [name, text] : settings)
            entries.push_back({Text::Lower(name), AssetKind::Settings, text});
        return entries;
    }

    TestAssets assets;
};
