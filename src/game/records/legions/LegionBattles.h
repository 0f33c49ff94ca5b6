#pragma once

#include "game/records/schema/Schema.h"

// The battles of the player's legion, and its commands to its members.
namespace game::Corvane {

using project::core::Schema;

struct LegionBattleInfo
{
    static const Schema& fields();
};

struct RankItem
{
    static const Schema& fields();
};

struct LegionBattleDetail
{
    static const Schema& fields();
};

struct LegionCommandInfo
{
    static const Schema& fields();
    // The form in which a command is sent. Throws DataError for a "position" that is not empty and not "x,y".
    static Value Object(const Json& command);
};

struct LegionCommandNotice
{
    static const Schema& fields();
};

}
