#pragma once

#include "engine/base/calls/HandlerSet.h"
#include "framework/core/interfaces/GameServices.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Qel {

// Which one of its type an event is. A kind of its own, so that a code is never taken for a payload.
struct EventCategory
{
    uint8_t value = 0;

    constexpr EventCategory() = default;
    explicit constexpr EventCategory(uint8_t value) : value(value) {}
    friend bool operator==(EventCategory, EventCategory) = default;
};

// The event bus of the current game space. Handlers hear one type of event, of every category or of one, and
// only payloads of the kind that they take. Main thread.
class EventService final : public SceneService<EventService>
{
public:
    // Answer the key that Off takes. Handlers of all categories get the category first. Category 0 has no
    // handlers of its own: it is for events that have none.
    template <class F>
    std::string On(uint8_t type, F handler, bool once = false)
    {
        PayloadHandlers<EventCategory> handlers;
        handlers.Set(std::move(handler));
        return Add(AllOf(type), once, [handlers](EventCategory category, const Payload& payload) {
            handlers.Deliver(category, payload);
        });
    }
    template <class F>
    std::string On(uint8_t type, EventCategory category, F handler, bool once = false)
    {
        PayloadHandlers<> handlers;
        handlers.Set(std::move(handler));
        return Add(OneOf(type, category), once,
                   [handlers](EventCategory, const Payload& payload) { handlers.Deliver(payload); });
    }
    // Removed by the first event that reaches its place, whatever that carries.
    template <class F>
    std::string Once(uint8_t type, F handler)
    {
        return On(type, std::move(handler), true);
    }
    template <class F>
    std::string Once(uint8_t type, EventCategory category, F handler)
    {
        return On(type, category, std::move(handler), true);
    }
    void Off(uint8_t type, std::string_view key);
    void Off(uint8_t type, EventCategory category, std::string_view key);

    // An event with the number 0, not one without a payload.
    void Emit(uint8_t type) { Emit(type, EventCategory(), int32_t(0)); }
    void Emit(uint8_t type, EventCategory category) { Emit(type, category, Payload()); }
    void Emit(uint8_t type, const Payload& value) { Emit(type, EventCategory(), value); }
    // What a handler throws ends the event and reaches the caller.
    void Emit(uint8_t type, EventCategory category, const Payload& value);

    void OnInit() override;
    void OnUpdate() override {}

private:
    using Handler = std::function<void(EventCategory, const Payload&)>;
    struct Entry
    {
        std::string key;
        bool once;
        Handler handler;
        bool isOn = true;
    };
    // Replaced by each change, so that an event goes on with the list that it began with.
    using List = std::shared_ptr<const std::vector<std::shared_ptr<Entry>>>;
    using Lists = std::unordered_map<uint32_t, List>;

    static uint32_t AllOf(uint8_t type) { return 0x10000u | type; }
    static uint32_t OneOf(uint8_t type, EventCategory category)
    {
        return uint32_t(type) << 8 | category.value;
    }

    std::string Add(uint32_t list, bool once, Handler handler);
    void Remove(uint32_t list, std::string_view key);
    static void Tell(Lists& lists, uint32_t list, EventCategory category, const Payload& value);
    static void DropEnded(List& list);

    // None until the game space registers the service or somebody listens.
    std::shared_ptr<Lists> lists;
};

}
