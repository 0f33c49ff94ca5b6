#pragma once

#include "game/mapdata/builders/StandardExecutor.h"
#include "game/rules/payloads/Logics.h"

namespace Qel::MapData::Strategy {

// Puts together the move and touch contents of a schedule. An attack carries the other of the two with it.
class ScheduleWrap
{
public:
    static ScheduleWrap Get() { return {}; }
    static ScheduleWrap Get(StandardExecutor& executor);

    // Each of these replaces the move. The masks name the cells on which the object and others may walk.
    ScheduleWrap& AddMove(std::vector<Vec2i> plan, std::vector<Vec2i> positions, int32_t selfMask,
                          int32_t otherMask);
    ScheduleWrap& AddMove(std::vector<Vec2i> positions, int32_t selfMask, int32_t otherMask);
    ScheduleWrap& MoveWithAttack(std::vector<Vec2i> plan, std::vector<Vec2i> positions, AttackLogic logic,
                                 int32_t selfMask, int32_t otherMask);

    // Each of these replaces the touch. It runs so many times; -1 is without end.
    ScheduleWrap& AddTouch(int32_t times);
    ScheduleWrap& TouchWithAttack(std::optional<TouchTarget> target, int32_t times, AttackLogic logic,
                                  std::optional<PositionInt> position = {});
    ScheduleWrap& TouchWithListen(int32_t times, ListenLogic logic, Vec2i position);
    ScheduleWrap& TouchWithSearch(int32_t times, SearchLogic logic, Vec2i position);
    ScheduleWrap& TouchWithReturn(ReturnLogic logic);
    ScheduleWrap& TouchWithTeleport(TeleportLogic logic);
    ScheduleWrap& TouchWithTaunt(TauntLogic logic, Vec2i position);
    ScheduleWrap& TouchWithRepair(RepairLogic logic, Vec2i position);
    ScheduleWrap& TouchWithCustom(Vec2i position);
    ScheduleWrap& TouchWithTarget(DataRef target, int32_t event, int32_t params1, int32_t params2,
                                  int32_t params3);
    ScheduleWrap& TouchWithBuff(DataRef target, int32_t buffId, int32_t operate);

    // These leave the wrap empty: they give its builder with the content set, or the content alone.
    ScheduleBuilder MoveBuilder();
    ScheduleBuilder TouchBuilder();
    std::shared_ptr<MoveScheduleContent> Move();
    std::shared_ptr<TouchScheduleContent> Touch();

private:
    ScheduleWrap& NewTouch(int32_t times, LogicType type, SubmitRef logic, Vec2i position);

    ScheduleBuilder builder;
    std::shared_ptr<MoveScheduleContent> move;
    std::shared_ptr<TouchScheduleContent> touch;
};

}
