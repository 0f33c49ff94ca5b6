#pragma once

#include "game/mapdata/builders/EventBuilder.h"

namespace Qel::MapData {

// Works on one map: hands out builders that are bound to it, and sends what they built to the map server, at
// once and without a reply. Any thread may build and send.
class StandardExecutor
{
public:
    virtual ~StandardExecutor() = default;

    // Its own map; without one, the map to which the channel last switched.
    std::string CurrentMapNoId() const;
    // Empty without one.
    std::string OwnMapNoId() const;
    // For the builders that are taken from now on.
    void SetCurrentMapNoId(std::string_view id);

    CheckBuilder C() { return CheckBuilder::Get(); }
    OperateBuilder O() { return OperateBuilder::Get(*this); }
    ScheduleBuilder S() { return ScheduleBuilder::Get(*this); }
    TaskBuilder T() { return TaskBuilder::Get(*this); }
    EventBuilder E() { return EventBuilder::Get(*this); }

    // A node is named by its position bytes.
    static Value NodeId(Vec2i position);
    static Value NodeIds(std::span<const Vec2i> positions);

    // The time to send for "in so many seconds": in milliseconds, and in seconds.
    virtual int64_t Delay(float delaySecond) const;
    virtual int32_t DelaySecond(float delaySecond) const;

    // The builders' terminal calls come here and release the builder afterwards: Alloc it to keep it.
    virtual void Operate(OperateBuilder& builder, CheckBuilder check, int64_t delay);
    virtual void Schedule(ScheduleBuilder& builder);
    virtual void Task(const std::string& mapNoId, const Value& from, uint8_t task, int64_t time,
                      const Value& content, const Value& params, const std::string& uuid);

private:
    // The task loop and workers read it while the main thread may switch maps.
    mutable std::mutex mapMutex;
    std::string mapNoId;
};

}
