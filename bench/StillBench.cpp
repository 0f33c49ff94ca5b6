// A frame in which nothing on screen changes, beside the same frame drawn: CPU time of the whole process.

#include "GameClasses.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/tree/assets/Scenes.h"
#include "framework/shell/Program.h"
#include "tests/support/TestFolder.h"

#include <benchmark/benchmark.h>

namespace {

using Qel::Program;

// Both benchmarks share one program: the first call opens it and the second finds it already at
// rest on the same page.
void SignInPage(benchmark::State& state, Program::Drawing drawing)
{
    static const TestFolder data;
    static const auto program = [] {
        Log::SetConsole(false);
        auto opened = *Program::Open({.registerClasses = RegisterGameClasses,
                                      .seed = 1,
                                      .data = data.Path(),
                                      .packaged = BUILD_FOLDER "/packaged"});
        // The page gets 300 undrawn frames to settle before time is stopped.
        Scenes::Load("Login");
        for (int i = 0; i < 300; i++)
            opened->RunFrame(Program::Drawing::Off);
        // The flags on the land swing otherwise.
        Clock::SetTimeScale(0);
        // Draws the stopped page, so that the first measured frame already has a finished picture
        // before it.
        for (int i = 0; i < 3; i++)
            opened->RunFrame();
        // Released on purpose: the program lives until the process ends and its destructor is not
        // run.
        return opened.release();
    }();
    for (auto _ : state)
        program->RunFrame(drawing);
}

BENCHMARK_CAPTURE(SignInPage, still, Program::Drawing::On)
    ->Name("Still/game")
    ->MeasureProcessCPUTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SignInPage, drawn, Program::Drawing::Always)
    ->Name("Still/drawn")
    ->MeasureProcessCPUTime()
    ->Unit(benchmark::kMillisecond);

}
