/*
 * Turns the battle tasks into operation batches. A task looks up its direct or buff, wraps the
 * objects' snapshots in SceneObjectAttr and runs an AttrExecuteEnv over two sides, which fills the
 * message and then merges the field changes into the batch. SendOutcome adds the message and hands
 * the batch over together with its check. The Runtime of a SceneObjectAttr outlives a single
 * strike, so passing the same one on or making a new one decides what the next strike starts from.
 */
#include "game/rules/battle/BattleManager.h"

#include "framework/client/logic/streams/SerializeInt.h"
#include "game/mapdata/wire/TimeTools.h"
#include "game/rules/battle/AttrExecuteEnv.h"
#include "game/rules/orders/RulesExecutor.h"
#include "game/rules/payloads/TaskRecords.h"
#include "game/rules/tables/DefineManager.h"

namespace Qel::MapData::Strategy {

namespace {

// How long after its end the attacker's ready state still counts, in milliseconds.
constexpr int32_t readyGrace = 1000;

template <class Message>
Message MessageOfDirect(const Direct& direct, Vec2i center)
{
    Message message;
    message.Center = center;
    message.SkillId = direct.SkillId;
    message.DirectId = direct.Id;
    return message;
}

// Merge has to follow Attack, which produces the changes that it collects. The environment ends
// with the strike, while the sides belong to the caller and keep their altered Runtime.
void Strike(RulesExecutor& executor, const Direct& direct, SceneObjectAttr& first, SceneObjectAttr& second,
            SkillContainer& message, OperateBuilder& batch)
{
    AttrExecuteEnv env(executor, first, second, &direct);
    env.Attack(message);
    env.Merge(batch);
}

CheckBuilder StillExists(RulesExecutor& executor, const AttackObject& object)
{
    return executor.C().And(object.DataType, object.Id).Exist();
}

template <class Message>
void SendOutcome(RulesExecutor& executor, OperateBuilder& batch, const std::shared_ptr<AttackObject>& target,
                 uint8_t event, Message message, CheckBuilder check)
{
    // Worked out in a statement of its own because the next one moves the message away.
    const Value center = Corvane::Logic::SerializeInt::Vector2Byte(message.Center);
    batch.SendMessage(target, event, center, std::move(message)).Target(target);
    batch.Operate(executor.Delay(0), std::move(check));
}

void StrikeInTouch(RulesExecutor& executor, const TouchTask& task, const Direct& direct,
                   SceneObjectAttr& first, SceneObjectAttr& second, std::string_view turn)
{
    auto message = MessageOfDirect<TouchMessage>(direct, task.Center);
    OperateBuilder batch = executor.O().From(task.Second);
    Strike(executor, direct, first, second, message, batch);
    // The health that the struck side has lost against its snapshot: from 500 down to 380 gives
    // 120, and a net gain gives a negative number. The subtraction is done in 64 bits so that it
    // cannot overflow.
    message.Number = WrapInt32(int64_t{second.Health()} - second.Runtime.Health());
    // Win and Lose are told from the view of the struck side, which also receives the message: Win
    // means that it still has health.
    const bool stands = second.Runtime.Health() != 0;
    ::Log::NotAnError("touch {0} {1}", turn, stands ? "win" : "lose");
    SendOutcome(executor, batch, second.Data(), stands ? MessageEvent::Win : MessageEvent::Lose, message,
                StillExists(executor, *second.Data()));
}

}

// Strikes the targets one after another with a single attacker, message and batch. What one strike
// does to the attacker's Runtime is therefore still there for the next target, and all outcomes
// stand or fall with one check. With no targets the message still goes out.
void BattleManager::AttackTask(RulesExecutor& executor, const Strategy::AttackTask& task) const
{
    ::Log::Warning("id->{0} attack task{1}", BaseData::IdText(task.Self->Id), TimeTools::CurrentMill());
    const Direct* direct = DefineManager::single().FindDirect(task.Id);
    if (!direct)
        return;
    auto message = MessageOfDirect<SkillMessage>(*direct, task.Center);
    message.PositionList = task.Positions;
    OperateBuilder batch = executor.O().From(task.Self);
    SceneObjectAttr attacker(task.Self);
    for (const std::shared_ptr<AttackObject>& other : task.Others)
    {
        SceneObjectAttr target(other);
        Strike(executor, *direct, attacker, target, message, batch);
    }

    CheckBuilder check = StillExists(executor, *task.Self);
    // A direct with a ready time also needs the attacker's ready state for that direct to exist;
    // the others need only the attacker itself.
    if (direct->ReadyTime > 0)
        check.Sustain(DefineType::ReadySustain, direct->Id, readyGrace, CheckExistMode::Exist);
    SendOutcome(executor, batch, task.Self, MessageEvent::Attack, std::move(message), check);
}

// Unlike a touch, this does not work out a winner or a health loss: the struck object gets a plain
// Arrive event, and the check hangs on that object alone.
void BattleManager::ReachTask(RulesExecutor& executor, const Strategy::ReachTask& task) const
{
    ::Log::Warning("id->{0} reach {1} task{2}", BaseData::IdText(task.First->Id),
                   BaseData::IdText(task.Second->Id), TimeTools::CurrentMill());
    const Direct* direct = DefineManager::single().FindDirect(task.Id);
    if (!direct)
        return;
    auto message = MessageOfDirect<TouchMessage>(*direct, task.Center);
    OperateBuilder batch = executor.O().From(task.First);
    SceneObjectAttr first(task.First), second(task.Second);
    Strike(executor, *direct, first, second, message, batch);
    SendOutcome(executor, batch, task.Second, MessageEvent::Arrive, message,
                StillExists(executor, *task.Second));
}

void BattleManager::TouchTask(RulesExecutor& executor, const Strategy::TouchTask& task) const
{
    ::Log::Warning("id->{0} touch {1} task {2}", BaseData::IdText(task.First->Id),
                   BaseData::IdText(task.Second->Id), TimeTools::CurrentMill());
    const Direct* firstDirect = DefineManager::single().FindDirect(task.FirstId);
    const Direct* secondDirect = DefineManager::single().FindDirect(task.SecondId);
    // Both directs are looked up before the first strike, so an unknown second one does not leave
    // half an exchange behind.
    if (!firstDirect || !secondDirect)
        return;
    SceneObjectAttr first(task.First), second(task.Second);
    StrikeInTouch(executor, task, *firstDirect, first, second, "first");
    // The strikes are simultaneous: the second party strikes back at full strength, even when it has fallen.
    SceneObjectAttr unhurt(task.Second);
    // Here first is the same object that struck before, so anything its own strike did to its
    // Runtime still holds. Only the second party starts afresh from its snapshot.
    StrikeInTouch(executor, task, *secondDirect, unhurt, first, "second");
}

void BattleManager::BuffTask(RulesExecutor& executor, const Strategy::BuffTask& task) const
{
    if (!GetBuff(task.Id))
        return;
    BuffMessage message;
    message.Center = task.Center;
    message.BuffId = task.Id;
    OperateBuilder batch = executor.O().From(task.Self);
    SceneObjectAttr side(task.Self);
    // The carrier stands on both sides, so Acting and Struck are the same object and its changes
    // all land in the first side's builder. The null direct also means that no trigger event is
    // sent.
    AttrExecuteEnv env(executor, side, side, nullptr);
    env.Attack(message);
    env.Merge(batch);
    SendOutcome(executor, batch, task.Self, MessageEvent::Buff, std::move(message),
                StillExists(executor, *task.Self));
}

}
