/*
 * Builds 1,000 rows of one kind, packs them once, and times how long two readers take to turn the
 * bytes back into objects. Packed calls one of the row functions for each index; Own and Reference
 * then start from the same bytes in every iteration. The packing stays outside the timed loop,
 * while freeing each result falls inside it for both readers.
 */
#include "engine/base/values/MessagePack.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/records/players/OwnedUnits.h"
#include "game/records/players/Ranks.h"
#include "game/records/players/Tasks.h"
#include "game/records/schema/Define.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

// 1,000 packed records to JSON objects with their names and computed members, beside nlohmann-json reading
// the same bytes to its nameless arrays.
namespace {

using namespace project::core;

// The entries carry no names, so their order has to fit the field list registered with this
// function below. Row 5 has the id "100005", the name "Commander 5" and the closing array 6, 8995,
// 7, 7995.
Value RankRow(int i)
{
    const Value data = Value::Map({{"1", 9000 - i}, {"2", 450}, {"3", 7}});
    const ValueArray user = {std::to_string(100000 + i),
                             std::to_string(i),
                             "Commander " + std::to_string(i),
                             "adult_1",
                             "2026-01-01 12:00:00",
                             ValueArray{true, false, false, false},
                             ValueArray{"", "Hold the river", 1 << 30, data, Value::Map({}), false, nullptr},
                             ""};
    return ValueArray{user, ValueArray{i + 1, 9000 - i, i + 2, 8000 - i}};
}

// Nested arrays, a null and a packed integer stand among the plain fields, so the reader meets
// mixed types in one row.
Value TaskRow(int i)
{
    const ValueArray reward = {ValueArray{"user", "1", 500}, ValueArray{"user", "2", 40}};
    return ValueArray{std::to_string(i),
                      "sell",
                      "taskSellTitle",
                      "taskSellDescription",
                      0,
                      1,
                      3,
                      0,
                      0,
                      "taskDone",
                      "taskOpen",
                      false,
                      reward,
                      0,
                      Qel::Corvane::Logic::SerializeInt::Int2Byte(i, -4),
                      nullptr,
                      "home",
                      true,
                      i};
}

// Only the first entry changes from row to row.
Value UnitRow(int i)
{
    return ValueArray{std::to_string(i),
                      3,
                      "unitSpear",
                      "unitSpearDesc",
                      80,
                      100,
                      -1,
                      2,
                      ValueArray{2, ValueArray{}, 0, 0, true, ""},
                      0,
                      ValueArray{1, 0, true},
                      5};
}

std::string Packed(Value (*row)(int))
{
    Value rows;
    for (int i = 0; i < 1000; i++)
        rows.Append(row(i));
    return MessagePack::Write(rows);
}

// The schema is a function that is called in each iteration, so what it costs is part of the
// figure.
void Own(benchmark::State& state, Value (*row)(int), SchemaOf schema)
{
    const std::string bytes = Packed(row);
    // The bytes come straight from MessagePack::Write, so the result of Read is used without a
    // test. DoNotOptimize keeps the compiler from dropping work whose result nobody reads.
    for (auto _ : state)
        benchmark::DoNotOptimize(Define::ParseList(schema(), *MessagePack::Read(bytes)));
}

void Reference(benchmark::State& state, Value (*row)(int))
{
    const std::string bytes = Packed(row);
    for (auto _ : state)
        benchmark::DoNotOptimize(nlohmann::json::from_msgpack(bytes));
}

// What follows the case name is handed to the function after the state, so a row function and its
// schema must be paired correctly here.
BENCHMARK_CAPTURE(Own, Ranks, RankRow, Corvane::RankUser::fields)->Name("Ranks/own");
BENCHMARK_CAPTURE(Reference, Ranks, RankRow)->Name("Ranks/nlohmann");
BENCHMARK_CAPTURE(Own, Tasks, TaskRow, Corvane::TaskInfo::fields)->Name("Tasks/own");
BENCHMARK_CAPTURE(Reference, Tasks, TaskRow)->Name("Tasks/nlohmann");
BENCHMARK_CAPTURE(Own, Units, UnitRow, Corvane::UserUnitInfo::fields)->Name("Units/own");
BENCHMARK_CAPTURE(Reference, Units, UnitRow)->Name("Units/nlohmann");

}
