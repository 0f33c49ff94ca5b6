#pragma once

#include "tests/game/match/play/GoodPlayer.h"

// Whole matches of the campaign, played by script with the first character at the advised level.
namespace Campaign {

inline constexpr int32_t advisedLevels[] = {1, 1, 1, 1, 2, 2, 2, 3, 3, 4, 4, 5};
inline constexpr int32_t mapCount = std::ssize(advisedLevels);
inline constexpr std::string_view playerNames[] = {"passive", "rush", "naive", "good", "slow"};

struct Outcome
{
    bool won = false;
    // Else it has run out of time.
    bool decided = false;
    int32_t seconds = 0;
};

inline std::unique_ptr<ScriptedPlayer> MakePlayer(std::string_view name, int32_t seed)
{
    if (name == "passive")
        return std::make_unique<ScriptedPlayer>(seed);
    if (name == "rush")
        return std::make_unique<RushPlayer>(seed);
    if (name == "naive")
        return std::make_unique<NaivePlayer>(seed);
    return std::make_unique<GoodPlayer>(seed, name == "slow" ? 2.5 : 1.5);
}

// A map without a time limit is left after `longest` seconds. The scene stays as the match left it.
inline Outcome Play(MatchRun& run, int32_t map, std::string_view playerName, int32_t seed,
                    double longest = 1201)
{
    Random::Seed(seed);
    run.Start(map, advisedLevels[map - 1]);
    const auto player = MakePlayer(playerName, seed);
    run.RunUntil(
        [&] {
            if (!run.IsOver())
                player->Update();
            return run.IsOver();
        },
        longest);
    return {run.IsWon(), run.IsWon() || !run.Match().player->live, int32_t(run.Seconds())};
}

}
