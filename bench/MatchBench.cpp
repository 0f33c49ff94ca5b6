#include "tests/game/match/play/Campaign.h"

#include <benchmark/benchmark.h>

// A whole match of the largest map at 30 steps a second, with nothing drawn: its loading, the rules, five
// computer players, a scripted one, and the battlefield with its squads and effects. The reference is the
// time that the match takes in real life, so the figure to read is "timesRealTime".
namespace {

void WholeMatch(benchmark::State& state)
{
    MatchRun run;
    int32_t seed = 0;
    double played = 0;
    for (auto _ : state)
    {
        const Campaign::Outcome outcome = Campaign::Play(run, 12, "good", ++seed);
        if (!outcome.decided)
            state.SkipWithError("the match did not come to its end");
        played += outcome.seconds;
    }
    state.counters["secondsPlayed"] = benchmark::Counter(played, benchmark::Counter::kAvgIterations);
    state.counters["timesRealTime"] = benchmark::Counter(played, benchmark::Counter::kIsRate);
}

BENCHMARK(WholeMatch)
    ->Name("Match/map12")
    ->Iterations(3)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();

}
