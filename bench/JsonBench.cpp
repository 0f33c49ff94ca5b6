/*
 * Times the engine's Json and nlohmann-json on one document, in pairs that do the same work. Each
 * benchmark has Records build the text before its loop; the parsers read that text, and the
 * writers start from a document parsed out of it.
 */
#include "engine/base/json/Json.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

// Parsing and freeing, and writing, a list of records as a server sends it, beside nlohmann-json with ordered
// members.
namespace {

std::string Records()
{
    // The list is const and still grows: a Json refers to its value, so const protects only the
    // handle.
    const Json list = Json::Array();
    for (int i = 0; i < 5'000; i++)
        list.Append(Json::Object({{"id", 100'000 + i},
                                  {"name", "player " + std::to_string(i)},
                                  {"title", "The one who always comes back from the northern road"},
                                  {"power", i * 1.25},
                                  {"online", i % 2 == 0},
                                  {"alliance", nullptr},
                                  {"troops", Json::Array({1, 20, 300, 4000})},
                                  {"home", Json::Object({{"x", i % 512}, {"y", i / 512}})}}));
    return list.Write();
}

void ParseOwn(benchmark::State& state)
{
    const std::string text = Records();
    // The parsed document is gone at the end of each pass, so freeing it is part of the time.
    for (auto _ : state)
        benchmark::DoNotOptimize(Json::Parse(text));
}

void ParseReference(benchmark::State& state)
{
    const std::string text = Records();
    for (auto _ : state)
        benchmark::DoNotOptimize(nlohmann::ordered_json::parse(text));
}

void WriteOwn(benchmark::State& state)
{
    const Json document = Json::ParseOrMissing(Records());
    for (auto _ : state)
        benchmark::DoNotOptimize(document.Write());
}

void WriteReference(benchmark::State& state)
{
    // The plain nlohmann::json would sort the members by name; the ordered one writes them in the
    // order of the text.
    const auto document = nlohmann::ordered_json::parse(Records());
    for (auto _ : state)
        benchmark::DoNotOptimize(document.dump());
}

BENCHMARK(ParseOwn)->Name("Parse/own");
BENCHMARK(ParseReference)->Name("Parse/nlohmann");
BENCHMARK(WriteOwn)->Name("Write/own");
BENCHMARK(WriteReference)->Name("Write/nlohmann");

}
