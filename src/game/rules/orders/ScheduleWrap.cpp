/*
 * Builds the move and touch contents of a schedule and hands them out, either inside a schedule
 * builder or alone. Each call that adds a move or touch makes a new content object, so one that
 * was handed out or linked earlier isn't overwritten. The two attack methods link the new content
 * to the other one if it is already there, which makes the order of calls matter. The four closing
 * methods empty the wrap.
 */
#include "game/rules/orders/ScheduleWrap.h"

#include <utility>

namespace Qel::MapData::Strategy {

ScheduleWrap ScheduleWrap::Get(StandardExecutor& executor)
{
    ScheduleWrap wrap;
    // Ties the wrap to the executor's schedule builder. The other Get() leaves a default builder,
    // which is enough when just the contents are wanted.
    wrap.builder = executor.S();
    return wrap;
}

ScheduleWrap& ScheduleWrap::AddMove(std::vector<Vec2i> plan, std::vector<Vec2i> positions, int32_t selfMask,
                                    int32_t otherMask)
{
    move = std::make_shared<MoveScheduleContent>();
    move->Plan = std::move(plan);
    move->Positions = std::move(positions);
    move->SelfMask = selfMask;
    move->OtherMask = otherMask;
    return *this;
}

ScheduleWrap& ScheduleWrap::AddMove(std::vector<Vec2i> positions, int32_t selfMask, int32_t otherMask)
{
    // The empty plan picks the longer overload, so the move has positions but no planned path.
    return AddMove({}, std::move(positions), selfMask, otherMask);
}

ScheduleWrap& ScheduleWrap::MoveWithAttack(std::vector<Vec2i> plan, std::vector<Vec2i> positions,
                                           AttackLogic logic, int32_t selfMask, int32_t otherMask)
{
    // A touch that is already there becomes part of the attack, so its type is changed in place.
    if (touch)
        touch->Type = DefineType::AttackLogic;
    AddMove(std::move(plan), std::move(positions), selfMask, otherMask);
    move->Type = DefineType::AttackLogic;
    move->Logic = std::move(logic);
    // Null when no touch was added before. A touch added later isn't carried by this move.
    move->Touch = touch;
    return *this;
}

ScheduleWrap& ScheduleWrap::AddTouch(int32_t times)
{
    // Type, logic and position all keep their default values.
    return NewTouch(times, {}, {}, {});
}

ScheduleWrap& ScheduleWrap::TouchWithAttack(std::optional<TouchTarget> target, int32_t times,
                                            AttackLogic logic, std::optional<PositionInt> position)
{
    // The mirror of MoveWithAttack: an earlier move joins the attack and is marked as having no
    // position. Its own logic is left as it was.
    if (move)
    {
        move->Type = DefineType::AttackLogic;
        move->NoPosition = true;
    }
    NewTouch(times, DefineType::AttackLogic, std::move(logic),
             position.value_or(PositionInt()).ToVector2Int());
    // The position above falls back to a default when none is given, which looks like a real cell.
    // This flag is what tells the two apart.
    touch->NoPosition = !position;
    touch->Target = std::move(target);
    touch->Move = move;
    return *this;
}

ScheduleWrap& ScheduleWrap::TouchWithListen(int32_t times, ListenLogic logic, Vec2i position)
{
    return NewTouch(times, DefineType::ListenLogic, std::move(logic), position);
}

ScheduleWrap& ScheduleWrap::TouchWithSearch(int32_t times, SearchLogic logic, Vec2i position)
{
    return NewTouch(times, DefineType::SearchLogic, std::move(logic), position);
}

ScheduleWrap& ScheduleWrap::TouchWithReturn(ReturnLogic logic)
{
    return NewTouch(0, DefineType::ReturnLogic, std::move(logic), {});
}

ScheduleWrap& ScheduleWrap::TouchWithTeleport(TeleportLogic logic)
{
    return NewTouch(0, DefineType::TeleportLogic, std::move(logic), {});
}

ScheduleWrap& ScheduleWrap::TouchWithTaunt(TauntLogic logic, Vec2i position)
{
    return NewTouch(0, DefineType::TauntLogic, std::move(logic), position);
}

ScheduleWrap& ScheduleWrap::TouchWithRepair(RepairLogic logic, Vec2i position)
{
    return NewTouch(0, DefineType::RepairLogic, std::move(logic), position);
}

ScheduleWrap& ScheduleWrap::TouchWithCustom(Vec2i position)
{
    return NewTouch(0, DefineType::CustomLogic, {}, position);
}

ScheduleWrap& ScheduleWrap::TouchWithTarget(DataRef target, int32_t event, int32_t params1, int32_t params2,
                                            int32_t params3)
{
    // The event and its three parameters are passed on as they are, with no check here.
    TargetLogic logic;
    logic.Target = std::move(target);
    logic.Event = event;
    logic.Params1 = params1;
    logic.Params2 = params2;
    logic.Params3 = params3;
    return NewTouch(0, DefineType::TargetLogic, std::move(logic), {});
}

ScheduleWrap& ScheduleWrap::TouchWithBuff(DataRef target, int32_t buffId, int32_t operate)
{
    BuffLogic logic;
    logic.Target = std::move(target);
    logic.BuffId = buffId;
    logic.Operate = operate;
    return NewTouch(0, DefineType::BuffLogic, std::move(logic), {});
}

ScheduleBuilder ScheduleWrap::MoveBuilder()
{
    // Also drops the touch, unless MoveWithAttack has linked it to this move. The wrap loses its
    // executor's builder too, so get a new wrap for the next schedule.
    ScheduleWrap used = std::exchange(*this, {});
    return used.builder.Move(used.move);
}

ScheduleBuilder ScheduleWrap::TouchBuilder()
{
    // Drops a separate move in the same way, unless TouchWithAttack has linked it to this touch.
    ScheduleWrap used = std::exchange(*this, {});
    return used.builder.Touch(used.touch);
}

std::shared_ptr<MoveScheduleContent> ScheduleWrap::Move()
{
    return std::exchange(*this, {}).move;
}

std::shared_ptr<TouchScheduleContent> ScheduleWrap::Touch()
{
    return std::exchange(*this, {}).touch;
}

ScheduleWrap& ScheduleWrap::NewTouch(int32_t times, LogicType type, SubmitRef logic, Vec2i position)
{
    // Fields not set here, such as the target and the linked move, start at their defaults and
    // never come from the touch before.
    touch = std::make_shared<TouchScheduleContent>();
    touch->Times = times;
    touch->Type = type;
    touch->Logic = std::move(logic);
    touch->Position = position;
    return *this;
}

}
