/*
 * Gives the match tests a running match, short ways to reach its sites, and a check of the log
 * when each test ends. Sites are named by their position as text, and the helpers look them up
 * anew in the current match on each call.
 */
#pragma once

#include "game/battlefield/elements/UnitElement.h"
#include "game/rules/things/Account.h"
#include "tests/game/match/play/Campaign.h"

#include <gmock/gmock.h>

// A match that no exception may disturb. The sites of map 1, whose enemy never moves:
//
//     keep - north - middle - east - enemyKeep
//        \ - south - /
class MatchFixture : public testing::Test, public MatchRun
{
protected:
    using BuildPtr = Qel::TestService::BuildPtr;
    using UnitPtr = Qel::TestService::UnitPtr;

    static constexpr const char *keep = "-10,-2", *north = "-5,3", *south = "-4,-4", *middle = "1,1",
                                *east = "6,-3", *enemyKeep = "9,3";

    using MatchRun::MatchRun;
    using MatchRun::Run;
    // The body runs before the members are destroyed, so the log can still be read here.
    ~MatchFixture() override
    {
        for (const Log::Line& line : log.Lines())
            if (line.severity == Log::Severity::Exception || line.text.starts_with("CheckUnit"))
                ADD_FAILURE() << line.text;
    }

    static BuildPtr At(std::string_view key) { return Match().BuildAt(Qel::MathTools::ToVector2(key)); }
    // Returns a reference, so a test can also set the garrison.
    static int32_t& Troops(std::string_view key) { return At(key)->BattleProp.Health; }
    // "owner kind level"
    static std::string Describe(std::string_view key)
    {
        return Format("{0} {1} {2}", At(key)->GetIdentity(), At(key)->MapProp.Key,
                      At(key)->AbilityProp.Level);
    }
    // For whoever holds the source.
    static UnitPtr Send(std::string_view from, std::string_view to, int32_t troops)
    {
        // Overwrites the garrison of the source, then takes the last unit in the list as the new
        // squad.
        Troops(from) = troops;
        Match().Move(from, to, 1);
        return Match().uList.back();
    }
    static bool Marches(const UnitPtr& unit) { return Match().FindUnit(unit->GetId()) != nullptr; }
    void RunUntilAllArrived()
    {
        EXPECT_TRUE(RunUntil([] { return Match().uList.empty(); }));
    }
    void Capture(std::string_view from, std::string_view to)
    {
        // Whether the site changed hands is not checked.
        Send(from, to, 300);
        RunUntilAllArrived();
    }

    // Members are built after the base classes, so lines logged while MatchRun is constructed are
    // not in here.
    Log::Capture log;
};
