/*
 * Sums amounts in a store and passes them on to listeners. Record and Event write a line to the
 * log and then go through SaveLog, which adds to the totals and broadcasts. Totals and listeners
 * use the same text keys, one for a whole type and one for a type with a category.
 */
#include "framework/core/messages/LogService.h"

#include "engine/base/Log.h"
#include "engine/tree/SceneObject.h"

namespace Qel {

namespace {

std::string KeyOf(uint8_t type)
{
    return Format("{0}*", type);
}

std::string KeyOf(uint8_t type, EventCategory category)
{
    return Format("{0}-{1}", type, category.value);
}

std::string NameOf(const EngineObject& object)
{
    const SceneObject* shown = object.GetSceneObject();
    return shown ? shown->Name() : object.GetName();
}

}

void LogService::OnInit()
{
    store.clear();
    notices.clear();
}

void LogService::OnChange(uint8_t type, std::function<void(EventCategory category, float amount)> handler)
{
    // An empty handler is left out, since calling it later would throw.
    if (handler)
        notices[KeyOf(type)].push_back(std::move(handler));
}

void LogService::OnChange(uint8_t type, EventCategory category, std::function<void(float amount)> handler)
{
    if (handler)
        notices[KeyOf(type, category)].push_back(
            [handler = std::move(handler)](EventCategory, float amount) { handler(amount); });
}

void LogService::Record(const EngineObject& player, const EngineObject& target, uint8_t type,
                        EventCategory category, float value)
{
    ::Log::Info("{0} -> {1}: {2} {3} {4}", NameOf(player), NameOf(target), type, category.value, value);
    SaveLog(type, category, value);
}

void LogService::Event(const EngineObject& player, uint8_t type, EventCategory category, float value)
{
    ::Log::Info("{0}: {1} {2} {3}", NameOf(player), type, category.value, value);
    SaveLog(type, category, value);
}

void LogService::SaveLog(uint8_t type, EventCategory category, float value)
{
    // Both totals are raised before the first listener runs, so one that calls LoadLog finds its
    // amount included: 1.5 for type 3 and category 2 raises "3*" and "3-2", then the listeners of
    // "3*" are told first.
    store[KeyOf(type)] += value;
    store[KeyOf(type, category)] += value;
    Broadcast(KeyOf(type), category, value);
    if (category.value != 0)
        Broadcast(KeyOf(type, category), category, value);
}

void LogService::Broadcast(const std::string& key, EventCategory category, float value)
{
    const auto found = notices.find(key);
    if (found == notices.end())
        return;
    // A listener may add another one, which waits for the next amount.
    const std::vector<Notice> told = found->second;
    for (const Notice& notice : told)
        notice(category, value);
}

float LogService::LoadLog(uint8_t type) const
{
    return LoadLog(KeyOf(type));
}

float LogService::LoadLog(uint8_t type, EventCategory category) const
{
    // Amounts of category 0 do get a total in the store, which this overload does not show; the
    // total of the type contains them.
    return type == 0 || category.value == 0 ? 0 : LoadLog(KeyOf(type, category));
}

float LogService::LoadLog(std::string_view key) const
{
    // Looking up with find adds no entry for a key that was never recorded.
    const auto found = store.find(key);
    return found == store.end() ? 0 : found->second;
}

}
