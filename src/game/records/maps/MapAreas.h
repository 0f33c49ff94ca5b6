/*
 * Declares the record forms for map points and for resource, monster, building and roadblock
 * areas; each type holds no data and only gives access to its shared schema.
 */
#pragma once

#include "game/records/schema/Schema.h"

// The points and areas of a map.
namespace project::core::Corvane {

struct KeyPosition
{
    static const Schema& fields();
};

struct DefinePosition
{
    static const Schema& fields();
};

struct MapNoInfo
{
    static const Schema& fields();
};

struct ResourceArea
{
    static const Schema& fields();
};

struct MonsterArea
{
    static const Schema& fields();
};

struct BuildArea
{
    static const Schema& fields();
};

struct RoadblockArea
{
    static const Schema& fields();
};

}
