// How long a client that is killed and started again needs until it is in command of its battle: the cover is
// gone and the map shows what the server has. The goal is 10 s. The reference is the same start without a
// battle, until the hub's cover is gone. Both draw nothing.

#include "tests/online/scenarios/Battles.h"

#include <benchmark/benchmark.h>

namespace {

class ComeBack final : public Battles
{
public:
    static void Run(benchmark::State& state, bool inBattle)
    {
        ComeBack stage;
        OnlinePlayer& player = stage.AddPlayer("ada");
        TakeSide(player);
        if (inBattle)
            Join(player, Pve);
        const auto awaitCommand = [&] {
            if (inBattle)
                stage.AwaitBattle(player, "PVE");
            else
                AwaitCoverGone(player, "Main");
        };
        awaitCommand();
        for (auto _ : state)
        {
            player.Kill();
            player.Start();
            awaitCommand();
        }
        stage.TearDown();
    }

private:
    void TestBody() override {}
};

void KillAndStart(benchmark::State& state, bool inBattle)
{
    ComeBack::Run(state, inBattle);
}

BENCHMARK_CAPTURE(KillAndStart, battle, true)
    ->Name("ComeBack/battle")
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
BENCHMARK_CAPTURE(KillAndStart, hub, false)
    ->Name("ComeBack/hub")
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

}
