#pragma once

#include "framework/client/logic/map/EventMessage.h"
#include "game/mapdata/fields/DataInfo.h"
#include "game/mapdata/fields/UpdateResult.h"
#include "game/rules/orders/RulesExecutor.h"

namespace Qel::MapData::Strategy {

// Plays the map server for one battle of the offline game: it keeps the batches instead of sending them, and
// applies them to the objects afterwards. Checks and delays are ignored.
class SimulateExecutor : public RulesExecutor
{
public:
    ~SimulateExecutor() override;

    void Operate(OperateBuilder& builder, CheckBuilder check, int64_t delay) override;
    void Schedule(ScheduleBuilder& builder) override;

    // Applies to the object the updates of this very snapshot, and gives their messages. Only plain changes
    // and the two bounded increments count, and never those of "healths". Call it once for each snapshot.
    UpdateResult Result(DataInfo& object, const DefineData& snapshot,
                        std::vector<Corvane::Logic::EventMessage>& messages) const;

    std::vector<OperateBuilder> Operaters;
    ScheduleBuilder Scheduler; // the last one
};

}
