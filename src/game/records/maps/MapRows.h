#pragma once

#include "game/records/schema/Schema.h"

// The rows of the tables of maps. Their modes: 2 chapter, 3 PVE, 4 PVP, 5 challenge, 6 endless.
namespace project::core::Corvane {

struct MapStepInfo
{
    static const Schema& fields();
};

struct MapTeachInfo
{
    static const Schema& fields();
};

struct MapFeatureInfo
{
    static const Schema& fields();
};

// The player's best result on a map.
struct MapStatus
{
    static const Schema& fields();
};

struct MapBaseInfo
{
    static const Schema& fields();
};

struct MapSingleInfo
{
    static const Schema& fields();
};

struct MapPVEInfo
{
    static const Schema& fields();
};

struct MapPVPInfo
{
    static const Schema& fields();
};

struct MapChallengeInfo
{
    static const Schema& fields();
};

struct MapEndlessInfo
{
    static const Schema& fields();
};

}
