/*
 * Takes in events from any thread and passes them to the registered providers. Event adds the
 * default parameters and queues the result under the mutex; the timer that Init starts calls Send,
 * which empties the queue. Purchase goes to the providers directly. The map of providers is not
 * under the mutex, so Register, Send and Purchase must share one thread.
 */
#include "framework/shell/device/AnalyticsManager.h"

#include "engine/base/Lifetime.h"
#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/host/Device.h"
#include "engine/run/TimedCalls.h"
#include "framework/core/SettingsAsset.h"
#include "framework/shell/device/AnalyticsSettings.h"

#include <atomic>
#include <deque>
#include <mutex>
#include <stdexcept>

namespace Qel::AnalyticsManager {

namespace {

constexpr size_t mostEvents = 1000;
constexpr double secondsToSend = 10;

// The platform layer's own provider: nobody listens to it on this machine.
class EngineAnalytics final : public AnalyticsAdapt
{
public:
    void Event(const std::string&, const AnalyticsParam&) override {}
    void Purchase(const std::string&, float, const AnalyticsParam&) override {}
};

struct EventMessage
{
    std::string type;
    AnalyticsParam param;
};

struct State
{
    // Atomic because Event reads it on any thread before it takes the mutex.
    std::atomic<bool> ignore = false;
    std::map<AnalyticsProvider, std::unique_ptr<AnalyticsAdapt>> adapts;
    Lifetime life;

    std::mutex mutex; // for what follows
    AnalyticsParam defaults;
    std::deque<EventMessage> events;
};

State& GetState()
{
    // Never destroyed: other threads may raise events until the end of the process.
    static auto& state = *new State;
    return state;
}

void BlankTokens(AnalyticsParam& param)
{
    // The name is compared in any case, so "Token" is blanked too. Nested values are replaced by
    // their masked text; the test relies on arrays and what nests standing last in Kind.
    for (auto& [name, value] : param)
        if (Text::EqualIgnoringCase(name, "token"))
            value = "";
        else if (value.GetKind() >= Value::Kind::Array)
            value = value.MaskedText();
}

}

void Init()
{
    {
        const std::scoped_lock lock(GetState().mutex);
        // Replaces the whole map, so RegisterDefault has to come after Init.
        GetState().defaults = {{"Version", Device::Settings().version},
                               {"Platform", Device::Settings().platform},
                               {"Device", Device::Model()}};
    }
    if (LoadSettingsAsset<AnalyticsSettings>().engine)
        Register(AnalyticsProvider::Engine, std::make_unique<EngineAnalytics>());
    // A second Init must not leave two timers running.
    TimedCalls::CancelAll(GetState().life);
    TimedCalls::Repeat(GetState().life, "send", secondsToSend, secondsToSend, Send);
}

void Register(AnalyticsProvider provider, std::unique_ptr<AnalyticsAdapt> adapt)
{
    // A second adapter for the same provider takes the place of the first, which is destroyed.
    GetState().adapts[provider] = std::move(adapt);
}

void RegisterDefault(const std::string& key, const std::string& value)
{
    const std::scoped_lock lock(GetState().mutex);
    if (!GetState().defaults.emplace(key, value).second)
        throw std::logic_error("events have a default \"" + key + "\" already");
}

void SetIgnore(bool ignore)
{
    GetState().ignore = ignore;
}

void Event(std::string type, AnalyticsParam param)
{
    State& state = GetState();
    if (state.ignore)
        return;
    BlankTokens(param);
    const std::scoped_lock lock(state.mutex);
    // Inserting skips names that are there already, so an event's own "Device" wins over the
    // default.
    param.insert(state.defaults.begin(), state.defaults.end());
    state.events.push_back({std::move(type), std::move(param)});
    // Each call adds one event, so dropping one, the oldest, is enough to keep the limit.
    if (state.events.size() > mostEvents)
        state.events.pop_front();
}

void Send()
{
    State& state = GetState();
    std::deque<EventMessage> events;
    {
        const std::scoped_lock lock(state.mutex);
        // Swapped out so that the providers run without the lock. One that raises an event itself
        // would otherwise lock the mutex twice.
        events.swap(state.events);
    }
    for (const EventMessage& event : events)
        for (const auto& [provider, adapt] : state.adapts)
            RunGuarded("analytics", [&] { adapt->Event(event.type, event.param); });
}

void Purchase(const std::string& productId, float price, AnalyticsParam param)
{
    if (GetState().ignore)
        return;
    BlankTokens(param);
    for (const auto& [provider, adapt] : GetState().adapts)
        RunGuarded("analytics", [&] { adapt->Purchase(productId, price, param); });
}

}
