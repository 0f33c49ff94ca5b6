#pragma once

#include "game/records/schema/Schema.h"

// Which map the player is on, and what its script reports while it runs.
namespace project::core::Corvane {

struct BaseMapInfo
{
    static const Schema& fields();
};

struct CurrentMapInfo
{
    static const Schema& fields();
};

// A map was created or joined.
struct MapCreateInfo
{
    static const Schema& fields();
};

struct MapSelfInfo
{
    static const Schema& fields();
};

struct MapProcessInfo
{
    static const Schema& fields();
};

struct MapTextInfo
{
    static const Schema& fields();
};

struct MapEventInfo
{
    static const Schema& fields();
};

struct MapTargetInfo
{
    static const Schema& fields();
};

struct MapReadyInfo
{
    static const Schema& fields();
};

}
