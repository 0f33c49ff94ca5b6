#pragma once

#include "framework/core/interfaces/GameObjects.h"
#include "framework/core/messages/EventService.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Qel {

// Adds up what players do, by type and by type and category, and tells those who listen. Main thread.
class LogService final : public SceneService<LogService>
{
public:
    // Get each amount that is added, never the total.
    void OnChange(uint8_t type, std::function<void(EventCategory category, float amount)> handler);
    void OnChange(uint8_t type, EventCategory category, std::function<void(float amount)> handler);

    void Record(const EngineObject& player, const EngineObject& target, uint8_t type, EventCategory category,
                float value);
    void Event(const EngineObject& player, uint8_t type, EventCategory category, float value);
    // Without a line in the log.
    void SaveLog(uint8_t type, EventCategory category, float value);

    float LoadLog(uint8_t type) const;
    // 0 for type or category 0.
    float LoadLog(uint8_t type, EventCategory category) const;
    // "3*" for all of a type, "3-2" for one category.
    float LoadLog(std::string_view key) const;

    void OnInit() override;
    void OnUpdate() override {}

private:
    using Notice = std::function<void(EventCategory, float)>;

    void Broadcast(const std::string& key, EventCategory category, float value);

    std::map<std::string, float, std::less<>> store;
    std::map<std::string, std::vector<Notice>, std::less<>> notices;
};

}
