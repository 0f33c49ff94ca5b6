#pragma once

#include "game/mapdata/builders/StandardExecutor.h"
#include "tests/support/WireText.h"

// Writes down what it is asked to send, one line each. Its delays count from `now`, as those of a task do.
template <class Base = Qel::MapData::StandardExecutor>
class RecordingExecutor : public Base
{
public:
    RecordingExecutor() { this->SetCurrentMapNoId("m"); }

    int64_t Delay(float seconds) const override { return *now + Base::Delay(seconds); }

    // batch [map, from, target, checks, operations, time, message]
    void Operate(Qel::MapData::OperateBuilder& builder, Qel::MapData::CheckBuilder check,
                 int64_t delay) override
    {
        using namespace Qel::MapData;
        const OperateState& batch = builder.Built();
        Note("batch",
             {batch.MapNoId, batch.From.Object(), batch.Target.Object(), CheckData::TwoArray(check.Data()),
              OperateData::Array(batch.Operates), delay, batch.Message ? batch.Message->Object() : Value()});
    }
    // schedule [map, from, target, key, logic, time, content, params, delay]
    void Schedule(Qel::MapData::ScheduleBuilder& builder) override
    {
        const Qel::MapData::ScheduleState& s = builder.Built();
        Note("schedule", {s.MapNoId, s.From.Object(), s.Target.Object(), s.Key, static_cast<uint8_t>(s.Logic),
                          s.Time, s.Content.Object(), s.Params, s.Delay});
    }
    void Task(const std::string& map, const Value& from, uint8_t task, int64_t time, const Value& content,
              const Value& params, const std::string& uuid) override
    {
        Note("task", {map, from, task, time, content, params, uuid});
    }

    std::vector<std::string> Take() { return std::exchange(sent, {}); }

    int64_t time = 0;
    const int64_t* now = &time;

private:
    void Note(const std::string& kind, ValueArray slots)
    {
        sent.push_back(kind + " " + WireText::Unfolded(std::move(slots)));
    }

    std::vector<std::string> sent;
};
