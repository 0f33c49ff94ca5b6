/*
 * Collects one task and sends it through the bound executor, or hands it on as content or as an
 * event. Callbacks are kept in a registry for the whole process, and just their id enters the
 * builder's state.
 */
#include "game/mapdata/builders/TaskBuilder.h"

#include "engine/base/maths/Random.h"
#include "game/mapdata/builders/StandardExecutor.h"

#include <mutex>
#include <unordered_map>

namespace Qel::MapData {

static std::string RegisterTaskCallback(const std::function<void()>& callback)
{
    struct Registry
    {
        std::mutex mutex;
        std::unordered_map<std::string, std::function<void()>> callbackMap;
    };
    // Created on first use and never destroyed, so threads that still register while the process
    // ends find a valid lock and map.
    static auto& registry = *new Registry;

    const std::lock_guard lock(registry.mutex);
    // try_emplace leaves an existing entry alone, so an id that is already taken cannot replace
    // another callback. One more id is tried, and a second clash throws.
    for (int attempt = 0; attempt < 2; ++attempt)
        if (std::string id = Random::UniqueText(); registry.callbackMap.try_emplace(id, callback).second)
            return id;
    throw std::logic_error("task Callback fail");
}

TaskBuilder& TaskBuilder::From(DataRef from)
{
    Edit().From = std::move(from);
    return *this;
}

TaskBuilder& TaskBuilder::One(uint8_t task, SubmitRef content)
{
    Edit().Task = task;
    Edit().Content = std::move(content);
    return *this;
}

TaskBuilder& TaskBuilder::Callback(std::function<void()> callback)
{
    // A second call replaces the id in the state, so the task carries the last one.
    Edit().Uuid = RegisterTaskCallback(callback);
    return *this;
}

void TaskBuilder::Task(int64_t time, const Value& params)
{
    const TaskBuilderState& state = Built();
    // Params go straight to the executor and are not kept in the state, so a builder held with
    // Alloc needs them again for its next use.
    state.Sender().Task(state.MapNoId, state.From.Object(), state.Task, time, state.Content.Object(), params,
                        state.Uuid);
    Release(*this);
}

// The id of a callback is not part of the result, so it travels only with a task sent by Task.
TaskContent TaskBuilder::Content()
{
    TaskContent content;
    content.From = Built().From;
    content.Task = Built().Task;
    content.Content = Built().Content;
    return Finish(std::move(content));
}

EventBuilder TaskBuilder::ToEvent()
{
    return Built().Sender().E().Task(*this);
}

}
