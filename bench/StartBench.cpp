// From the start of the program to its end after the first picture, beside a bare window with one clear.

#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>

namespace {

void Run(benchmark::State& state, const char* command)
{
    for (auto _ : state)
    {
        const auto start = std::chrono::steady_clock::now();
        if (std::system(command) != 0)
            return state.SkipWithError("it failed");
        state.SetIterationTime(
            std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
}

BENCHMARK_CAPTURE(Run, game, BUILD_FOLDER "/game --headless --seed 1 --frames 1")
    ->Name("Start/game")
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime();
BENCHMARK_CAPTURE(Run, bareWindow, BUILD_FOLDER "/bench/bare-window")
    ->Name("Start/bareWindow")
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime();

}
