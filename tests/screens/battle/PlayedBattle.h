#pragma once

#include "game/match/ObrinConnect.h"
#include "game/match/TestService.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Build.h"
#include "screens/CoreSystemEvent.h"
#include "tests/screens/PlayedGame.h"
#include "tests/support/BattleHands.h"

// The sites of the first map.
namespace FirstSteps {

inline constexpr Vec2i keep = {-10, -2};
inline constexpr Vec2i north = {-5, 3};
inline constexpr Vec2i south = {-4, -4};
inline constexpr Vec2i middle = {1, 1};
inline constexpr Vec2i outpost = {6, -3};
inline constexpr Vec2i enemyKeep = {9, 3};

}

// The offline game, for tests that play its battles. No exception may reach the log.
class PlayedBattle : public PlayedGame
{
public:
    explicit PlayedBattle(const PlayedRun& run = {}) : PlayedGame(Edition::Offline, {}, run)
    {
        // Under the sanitizers on a busy machine, a whole match takes longer than a fresh process is given.
        alarm(900);
    }
    ~PlayedBattle()
    {
        for (const Log::Line& line : log.Lines())
            EXPECT_LT(line.severity, Log::Severity::Exception) << line.text;
    }

    // Straight into the scene, without the hub.
    void Enter(int32_t map = 1)
    {
        if (!Qel::Project::CurrentPage())
        {
            Open("Single");
            Await([] { return Match().player != nullptr; });
        }
        if (map != Match().map->Id || IsUncovered())
        {
            game::Corvane::ObrinConnect::SelectChallengeMap(map);
            const Handle before = Page().GetHandle();
            Page().Trigger(Qel::SystemEvent::Ids().ReplaceScene);
            Await([&] { return !before.IsAlive() && Qel::Project::CurrentPage(); });
        }
        AwaitCover();
    }
    void AwaitCover() const
    {
        Await(IsUncovered);
        Wait(1);
    }
    // At the usual zoom.
    void LookAt(Vec2i cell) const
    {
        Page().Trigger(CoreSystemEvent::Ids().ToCenter, Format("{0},{1}", cell.x, cell.y));
        Play(1);
    }
    // Returns false if that many seconds of the game pass first.
    bool PlayUntil(const std::function<bool()>& isDone, double seconds) const
    {
        for (const double end = Clock::GameTime() + seconds; !isDone(); Wait(1))
            if (Clock::GameTime() >= end)
                return false;
        return true;
    }
    void Play(double seconds) const
    {
        PlayUntil([] { return false; }, seconds);
    }

    static Qel::TestService& Match() { return *Qel::TestService::single(); }
    static Qel::MapData::Strategy::Build& Site(Vec2i cell) { return *Match().BuildAt(cell); }
    static int32_t Troops(Vec2i cell) { return Site(cell).BattleProp.Health; }
    static bool Holds(Vec2i cell) { return Site(cell).IsPlayer(); }
    static Json Hud() { return Page().state["handle"]; }

    const BattleHands map{*this};

private:
    static bool IsUncovered() { return !Page().state["common"]["loadingEnd"].ToBool(); }
};
