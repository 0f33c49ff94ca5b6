/*
 * Declares the record forms for finished maps. PvE, challenge and endless maps each pair an end
 * form with a form for its people; single and PvP maps have one flat form.
 */
#pragma once

#include "game/records/schema/Schema.h"

// The results of a map, in a form for each mode.
namespace project::core::Corvane {

struct MapSingleEndInfo
{
    static const Schema& fields();
};

struct MapPvpEndInfo
{
    static const Schema& fields();
};

struct MapPvePeopleInfo
{
    static const Schema& fields();
};

struct MapPveEndInfo
{
    static const Schema& fields();
};

struct MapChallengePeopleInfo
{
    static const Schema& fields();
};

struct MapChallengeEndInfo
{
    static const Schema& fields();
};

struct MapEndlessPeopleInfo
{
    static const Schema& fields();
};

struct MapEndlessEndInfo
{
    static const Schema& fields();
};

}
