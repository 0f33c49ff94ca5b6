#include "engine/base/values/MessagePack.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

// Reading and freeing the rows of a table, beside the MessagePack reader of nlohmann-json.
namespace {

std::string PlainRows()
{
    Value table;
    for (int i = 0; i < 20'000; i++)
        table.Append(ValueArray{i, i % 7, 100 + i % 50, 1, 0, 3, i * 31, -5, true, 12});
    return MessagePack::Write(table);
}

// As design tables have them: ids, keys, names, factors, short lists and a sentence now and then.
std::string MixedRows()
{
    Value table;
    for (int i = 0; i < 20'000; i++)
    {
        Value sentence = i % 4 ? Value("") : Value("A unit that holds its ground until help arrives.");
        table.Append(ValueArray{i, "unit_" + std::to_string(i), "长枪步兵团", i % 9, 1.25f, 300 + i,
                                std::move(sentence), ValueArray{1, 2, 3},
                                ValueArray{ValueArray{1001, 5}, ValueArray{1002, 10}}, false});
    }
    return MessagePack::Write(table);
}

// A key and a sentence, as the tables of texts have them.
std::string TextRows()
{
    Value table;
    for (int i = 0; i < 20'000; i++)
        table.Append(ValueArray{"interface_text_" + std::to_string(i),
                                "The road to the north is closed until help arrives."});
    return MessagePack::Write(table);
}

void Own(benchmark::State& state, std::string (*rows)())
{
    const std::string bytes = rows();
    for (auto _ : state)
        benchmark::DoNotOptimize(MessagePack::Read(bytes));
}

void Reference(benchmark::State& state, std::string (*rows)())
{
    const std::string bytes = rows();
    for (auto _ : state)
        benchmark::DoNotOptimize(nlohmann::json::from_msgpack(bytes));
}

BENCHMARK_CAPTURE(Own, PlainRows, PlainRows)->Name("PlainRows/own");
BENCHMARK_CAPTURE(Reference, PlainRows, PlainRows)->Name("PlainRows/nlohmann");
BENCHMARK_CAPTURE(Own, MixedRows, MixedRows)->Name("MixedRows/own");
BENCHMARK_CAPTURE(Reference, MixedRows, MixedRows)->Name("MixedRows/nlohmann");
BENCHMARK_CAPTURE(Own, TextRows, TextRows)->Name("TextRows/own");
BENCHMARK_CAPTURE(Reference, TextRows, TextRows)->Name("TextRows/nlohmann");

}
