/*
 * Runs through a session in dependent steps: callbacks of the connection layer are wrapped in
 * tasks, so that Run can await the connection, then an account id, then the account loaded by that
 * id. The sample schedules are bound to that account, while the sample commands address units by
 * fixed ids. Print stands apart and needs no connection.
 */
#include "game/session/executors/Demo.h"

#include "framework/client/logic/map/CooperateConnect.h"
#include "framework/core/hex/HexCube.h"
#include "game/mapdata/builders/MapBuilder.h"
#include "game/mapdata/builders/ScheduleBuilder.h"
#include "game/rules/orders/TaskDispatch.h"
#include "game/rules/things/Account.h"
#include "game/session/executors/TaskExecutor.h"

#include <iostream>

namespace Qel::MapData::Demo {

namespace CooperateConnect = Corvane::Logic::CooperateConnect;
namespace DefineType = Strategy::DefineType;

namespace {

Task<> ConnectChannel()
{
    const TaskSource<> connected;
    // The callback holds its own copy of the source, so it can still settle the task after this
    // function has returned. A refusal becomes an exception, which ends Run at its first co_await.
    CooperateConnect::Connect(nullptr, nullptr, nullptr, [connected](bool success) {
        if (success)
            connected.Finish();
        else
            connected.Fail(std::make_exception_ptr(std::runtime_error("the map server is not connected")));
    });
    return connected.GetTask();
}

Task<int32_t> ApplyAccount(const std::string& mapNoId)
{
    const TaskSource<int32_t> applied;
    CooperateConnect::Apply(mapNoId, DefineType::FirstIdentity,
                            [applied](int32_t id) { applied.Finish(id); });
    return applied.GetTask();
}

void SendSamples(StandardExecutor& e, const BaseData& account)
{
    const BaseData unit(DefineType::Unit, "1"), enemy(DefineType::Unit, "2");

    // Only while the unit exists and has no health left.
    e.O().Delete(unit).Operate(e.Delay(0), e.C().And(unit.DataType, unit.Id).Exist().Data("health", 0));

    // Once after five seconds, and then every second for a minute.
    e.S()
        .Bind(account, "key", e.Delay(5))
        .Once(e.O().Update(account).ChangeData("key", 1).ToEvent())
        .Schedule();
    e.S()
        .Bind(account, "resource", e.Delay(0))
        .Repeat(e.Delay(1), e.O().Update(account).IncrData("resource", 10).ToEvent(), e.Delay(60))
        .Schedule();

    e.O().Update(unit).AddRelation("attack", enemy.DataType, enemy.Id).Operate(e.Delay(0));
    e.O()
        .Update(unit)
        .ChangeList(DefineType::ShowExtend, 0, 1)
        .IncrList(DefineType::ShowExtend, 1, 5)
        .Operate(e.Delay(0));
}

}

void Print()
{
    // Kept in a variable so that the value outlives the loop over its bytes.
    const Value packed = BaseData(DefineType::Unit, "1").Bytes();
    // Each byte is widened to int, because the stream would print a uint8_t as a character.
    for (const uint8_t byte : packed.BytesView())
        std::cout << int{byte} << ' ';
    std::cout << '\n' << std::boolalpha << DataType(DefineType::UnitByte).Equals(DefineType::Unit) << '\n';
    const auto direction = [](int32_t number) { return HexCube::Scale(number, 1).ToPosition(); };
    std::cout << SignedAngle(direction(1), direction(0), {0, 1, 0}) << '\n';
}

// The id is taken by value: the coroutine still reads it after a suspension, when a caller's
// temporary may be gone.
Task<> Run(std::string mapNoId)
{
    const DefineNodeData node{DefineType::BuildByte, "base", {1, 1}};
    const MapBuilder map = MapBuilder::Get().Size(100, 100).Block(24, 24).AddDefineNode(node);
    std::cout << map.InitData().Write() << '\n';

    using Strategy::TaskExecutor;
    TaskExecutor& worker = TaskExecutor::Dispatch(
        100, 10, 100, true, [](TaskExecutor& task) { Strategy::TaskDispatch::Task(task, task.Item); });
    // The worker is bound and started before the connection is opened, so that it is there when
    // the first task arrives.
    CooperateConnect::BindTask(&worker);
    TaskExecutor::Start();

    co_await ConnectChannel();
    const int32_t id = co_await ApplyAccount(mapNoId);
    TaskExecutor executor;
    executor.SetCurrentMapNoId(mapNoId);
    const auto account = co_await executor.AsyncAccount(id);

    StandardExecutor sender;
    sender.SetCurrentMapNoId(mapNoId);
    SendSamples(sender, BaseData::From(*account));
}

}
