#pragma once

#include "engine/base/calls/HandlerSet.h"
#include "framework/ui/UIEvent.h"

#include <functional>
#include <string>

class SceneObject;

namespace Qel {

// The ways in which nodes report to their page, each with the event key first. A node holds the forms that
// its page uses, and hands them on to its children.
struct NodeReports
{
    using Object = Ref<::SceneObject>;

    // Key; with the node's key or click data, both, its scene object, index, key and index, whole data.
    HandlerSet<void(std::string), void(std::string, std::string), void(std::string, std::string, std::string),
               void(std::string, Object), void(std::string, int32_t), void(std::string, std::string, int32_t),
               void(std::string, Json)>
        clicks;
    // The new value; and the same with the node's place in a list before it.
    HandlerSet<void(std::string, std::string), void(std::string, float), void(std::string, bool),
               void(std::string, int32_t), void(std::string, Json), void(std::string, JsonArray),
               void(std::string, int32_t, std::string), void(std::string, int32_t, float),
               void(std::string, int32_t, bool), void(std::string, int32_t, int32_t),
               void(std::string, int32_t, Json), void(std::string, int32_t, JsonArray)>
        changes;
    // Alone, with the node's key, with its index.
    HandlerSet<void(std::string, UIEvent), void(std::string, UIEvent, std::string),
               void(std::string, UIEvent, int32_t)>
        events;

    std::function<void(const std::string& type, const std::string& category, const std::string& value)> log;
    // Takes what refreshes the subtree that registered the key.
    std::function<void(const std::string& key, std::function<void()> refresh)> registerRefresh;

    void Merge(const NodeReports& other);
};

}
