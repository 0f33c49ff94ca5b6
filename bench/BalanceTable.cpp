// Plays the campaign by script and prints, for each map and player, the wins and the median time of a win.
// The passive player's column is the time at which its keep falls.
//
//     balance-table [matches = 10] [player = all] [first map = 1] [last map] [frames a second = 30]

#include "tests/game/match/play/Campaign.h"

#include <cstdio>

namespace {

std::string Median(std::vector<int32_t> seconds)
{
    std::ranges::sort(seconds);
    const int32_t median = seconds[seconds.size() / 2];
    return Format("{0}:{1}{2}", median / 60, median % 60 / 10, median % 10);
}

std::string Measure(MatchRun& run, int32_t map, std::string_view player, int32_t matches)
{
    // The computer players draw from a seed of the map, so against no resistance all matches are alike.
    if (player == "passive")
    {
        const Campaign::Outcome outcome = Campaign::Play(run, map, player, 1);
        return outcome.decided ? Median({outcome.seconds}) : "never";
    }
    std::vector<int32_t> wins;
    int32_t undecided = 0;
    for (int32_t seed = 1; seed <= matches; seed++)
    {
        const Campaign::Outcome outcome = Campaign::Play(run, map, player, seed);
        if (outcome.won)
            wins.push_back(outcome.seconds);
        undecided += outcome.decided ? 0 : 1;
    }
    return Format("{0}/{1}{2}{3}", wins.size(), matches, wins.empty() ? "" : ", " + Median(wins),
                  undecided == 0 ? "" : Format(" ({0} late)", undecided));
}

}

int main(int count, char** arguments)
{
    const auto number = [&](int index, int otherwise) {
        return index < count ? std::atoi(arguments[index]) : otherwise;
    };
    const std::string_view wanted = count > 2 ? arguments[2] : "all";
    std::vector<std::string_view> players;
    std::ranges::copy_if(Campaign::playerNames, std::back_inserter(players),
                         [&](std::string_view name) { return wanted == "all" || name == wanted; });

    MatchRun run(1.0 / std::max(number(5, 30), 1));
    std::printf("map");
    for (const std::string_view player : players)
        std::printf(" | %-20s", std::string(player).c_str());
    const int32_t last = std::min(number(4, Campaign::mapCount), Campaign::mapCount);
    for (int32_t map = std::max(number(3, 1), 1); map <= last; map++)
    {
        std::printf("\n%3d", map);
        for (const std::string_view player : players)
            std::printf(" | %-20s", Measure(run, map, player, number(1, 10)).c_str());
        std::fflush(stdout);
    }
    std::printf("\n");
}
