#pragma once

#include "engine/base/calls/HandlerSet.h"

#include <map>
#include <string>
#include <string_view>

namespace Qel {

// The handlers of one key: one for each kind of payload.
using Event = PayloadHandlers<>;

// Handlers by text key, like the messages of a page. Main thread.
class EasyEvent
{
public:
    // Null for a key without a record.
    const Event* GetEvent(std::string_view key) const
    {
        const auto found = eventMap.find(key);
        return found == eventMap.end() ? nullptr : &found->second;
    }

    void Emit(std::string_view key, const Payload& value = {}) const
    {
        // A copy, since the handler may call Off.
        if (const Event* event = GetEvent(key))
            Event(*event).Deliver(value);
    }

    // Replaces the whole record, or the handler of one kind.
    void On(const std::string& key, Event event) { eventMap[key] = std::move(event); }
    template <class F>
    void On(const std::string& key, F handler)
    {
        eventMap[key].Set(std::move(handler));
    }
    void Off(const std::string& key) { eventMap.erase(key); }

private:
    std::map<std::string, Event, std::less<>> eventMap;
};

}
