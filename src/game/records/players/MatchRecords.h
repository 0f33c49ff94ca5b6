#pragma once

#include "game/records/schema/Schema.h"

// What the offline match reports to its page.
namespace game::Corvane {

using project::core::Schema;

struct SelfInfo
{
    static const Schema& fields();
};

// A line of the ranking.
struct SortInfo
{
    static const Schema& fields();
};

// A gain of score or experience, shown on the map.
struct ChangeMessageInfo
{
    static const Schema& fields();
};

struct MapEndInfo
{
    static const Schema& fields();
};

struct ChallengeMapInfo
{
    static const Schema& fields();
};

}
