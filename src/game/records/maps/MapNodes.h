#pragma once

#include "game/records/schema/Schema.h"

// The points of the strategy map as the hub lists them.
namespace project::core::Corvane {

struct SustainSingle
{
    static const Schema& fields();
};

struct MapProp
{
    static const Schema& fields();
};

struct IdProp
{
    static const Schema& fields();
};

struct NodeProp
{
    static const Schema& fields();
};

struct PutNode
{
    static const Schema& fields();
};

struct BuildNode
{
    static const Schema& fields();
};

struct AreaNode
{
    static const Schema& fields();
};

struct RegionNode
{
    static const Schema& fields();
};

struct LegionNode
{
    static const Schema& fields();
};

struct UnitNode
{
    static const Schema& fields();
};

// "dataInfo" is one of the nodes above, by "dataType".
struct MapNode
{
    static const Schema& fields();
};

struct MapItem
{
    static const Schema& fields();
};

// The target of an order. The form of its id depends on its kind.
struct TargetData
{
    static const Schema& fields();
};

}
