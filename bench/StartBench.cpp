// From the start of the program to its end after the first picture that has its texts, beside a bare window
// with one clear.

#include <benchmark/benchmark.h>
#include <string>

#include <chrono>
#include <cstdlib>

namespace {

// The page is made in one frame, which the log shows, and has its texts in the next.
std::string UntilTheFirstTexts()
{
    const std::string command =
        BUILD_FOLDER "/game --headless --seed 1 --data " BUILD_FOLDER "/bench-data --frames ";
    int frames = 1;
    while (frames < 30 &&
           std::system((command + std::to_string(frames) + " 2>&1 | grep -q setPage").c_str()) != 0)
        frames++;
    return command + std::to_string(frames + 1) + " 2>/dev/null";
}

void Run(benchmark::State& state, const std::string& command)
{
    for (auto _ : state)
    {
        const auto start = std::chrono::steady_clock::now();
        if (std::system(command.c_str()) != 0)
            return state.SkipWithError("it failed");
        state.SetIterationTime(
            std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
}

BENCHMARK_CAPTURE(Run, game, UntilTheFirstTexts())
    ->Name("Start/game")
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime();
BENCHMARK_CAPTURE(Run, bareWindow, BUILD_FOLDER "/bench/bare-window")
    ->Name("Start/bareWindow")
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime();

}
