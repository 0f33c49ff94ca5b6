#pragma once

#include "game/records/schema/Schema.h"

// The strongholds that legions fight over.
namespace game::Corvane {

using project::core::Schema;

struct StatItem
{
    static const Schema& fields();
};

struct ContributeInfo
{
    static const Schema& fields();
};

struct RegionLegion
{
    static const Schema& fields();
};

// Kills and losses, as lists of "key" (the name of a side) and "value".
struct RegionAnalize
{
    static const Schema& fields();
};

struct RegionBattle
{
    static const Schema& fields();
};

struct RegionSetting
{
    static const Schema& fields();
};

struct RegionDetail
{
    static const Schema& fields();
};

struct LegionRegionInfo
{
    static const Schema& fields();
};

struct NearRegionInfo
{
    static const Schema& fields();
};

struct RegionBattleInfo
{
    static const Schema& fields();
};

}
