/*
 * Keeps pending calls sorted by due time and runs those whose game time has come. Single calls go
 * in through Add and out through Take, which change the sorted map and the owners' key lists
 * together, so that the two agree. Run first notes which keys are due, then takes each out, puts a
 * repeating one back and calls it.
 */
#include "engine/run/TimedCalls.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

namespace {

struct Call
{
    Handle owner; // none: of nobody
    std::string name;
    std::optional<double> period;
    std::function<void()> run;
};

using Id = uint64_t; // grows: calls due at one time run in the order they were asked for

struct Schedule
{
    std::map<std::pair<double, Id>, Call> byTime;
    // When each call of an owner is due.
    std::unordered_map<uint32_t, std::vector<std::pair<double, Id>>> byOwner;
    Id lastId = 0;
};

Schedule& GetSchedule()
{
    static Schedule schedule;
    return schedule;
}

void Add(double due, Call call)
{
    Schedule& schedule = GetSchedule();
    const std::pair key(due, ++schedule.lastId);
    if (call.owner != Handle())
        schedule.byOwner[call.owner.slot].push_back(key);
    schedule.byTime.emplace(key, std::move(call));
}

Call Take(std::map<std::pair<double, Id>, Call>::iterator found)
{
    Schedule& schedule = GetSchedule();
    auto node = schedule.byTime.extract(found);
    // A call of nobody was never listed: should its slot match a list, the erase finds no such key
    // and changes nothing.
    if (const auto owned = schedule.byOwner.find(node.mapped().owner.slot); owned != schedule.byOwner.end())
    {
        std::erase(owned->second, node.key());
        if (owned->second.empty())
            schedule.byOwner.erase(owned);
    }
    return std::move(node.mapped());
}

std::vector<std::pair<double, Id>> Of(const Lifetime& owner)
{
    const auto& byOwner = GetSchedule().byOwner;
    const auto owned = byOwner.find(owner.GetHandle().slot);
    // A copy: Cancel and CancelAll walk it while Take erases from the list itself.
    return owned == byOwner.end() ? std::vector<std::pair<double, Id>>() : owned->second;
}

double NextBeat(double due, double period, double now)
{
    // Also keeps the division below from zero. Due now means the next pass, as Run has already
    // noted its keys.
    if (period <= 0)
        return now;
    // Due 10, period 2, now 15: floor(2.5) + 1 = 3 gives 16, so 12 and 14 are dropped. At now 12
    // it gives 14, later than now.
    return due + period * (std::floor((now - due) / period) + 1);
}

bool Matches(const Call& call, const Lifetime& owner, std::string_view name)
{
    return call.owner == owner.GetHandle() && call.name == name;
}

}

void TimedCalls::After(double seconds, std::function<void()> call)
{
    Add(Clock::GameTime() + seconds, {{}, {}, {}, std::move(call)});
}

void TimedCalls::Once(const Lifetime& owner, std::string_view name, double seconds,
                      std::function<void()> call)
{
    Add(Clock::GameTime() + seconds, {owner.GetHandle(), std::string(name), {}, std::move(call)});
}

void TimedCalls::Repeat(const Lifetime& owner, std::string_view name, double firstSeconds, double period,
                        std::function<void()> call)
{
    Add(Clock::GameTime() + firstSeconds, {owner.GetHandle(), std::string(name), period, std::move(call)});
}

void TimedCalls::Cancel(const Lifetime& owner, std::string_view name)
{
    auto& byTime = GetSchedule().byTime;
    for (const auto& key : Of(owner))
        if (const auto found = byTime.find(key); found != byTime.end() && Matches(found->second, owner, name))
            Take(found);
}

void TimedCalls::CancelAll(const Lifetime& owner)
{
    auto& byTime = GetSchedule().byTime;
    for (const auto& key : Of(owner))
        if (const auto found = byTime.find(key); found != byTime.end())
            Take(found);
}

bool TimedCalls::IsPending(const Lifetime& owner, std::string_view name)
{
    const auto& byTime = GetSchedule().byTime;
    const auto keys = Of(owner);
    // The lookup by at can't throw here: each listed key is in the map too.
    return std::any_of(keys.begin(), keys.end(),
                       [&](const auto& key) { return Matches(byTime.at(key), owner, name); });
}

void TimedCalls::Run()
{
    auto& byTime = GetSchedule().byTime;
    const double now = Clock::GameTime();
    // Noted before any call runs: calls may add and remove entries, and one added with no delay
    // has to wait for the next pass.
    std::vector<std::pair<double, Id>> due;
    for (auto entry = byTime.begin(); entry != byTime.end() && entry->first.first <= now; ++entry)
        due.push_back(entry->first);

    for (const auto& key : due)
    {
        // An earlier call of this pass may have cancelled this one.
        const auto found = byTime.find(key);
        if (found == byTime.end())
            continue;
        Call call = Take(found);
        if (call.owner != Handle() && !call.owner.IsAlive())
            continue;
        // A copy, since a repeating call moves into the schedule and may cancel itself there while
        // it runs.
        const auto run = call.run;
        // Pending again before it runs, so that the call itself may cancel it.
        if (call.period)
            Add(NextBeat(key.first, *call.period, now), std::move(call));
        RunGuarded("timed call", run);
    }
}

void TimedCalls::EndAll()
{
    // Taken out whole: what the calls hold may cancel others when it goes.
    const Schedule ended = std::exchange(GetSchedule(), {});
}
