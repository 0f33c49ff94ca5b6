#pragma once

#include "game/records/schema/Schema.h"

// Legions, their members and their posts.
namespace project::core::Corvane {

struct ResourceRatioInfo
{
    static const Schema& fields();
};

// Any legion, as in lists. It leaves the relations alone.
struct LegionInfo
{
    static const Schema& fields();
    // The player's own legion: its maps replace the relations "legion_science", "legion" and "legion_total".
    static const Schema& ownFields();
};

// Decoding it replaces the three relations of the legion.
struct LegionDetailInfo
{
    static const Schema& fields();
};

// A member, with what the player may do to them. "isMaster" is about the player.
struct LegionUserInfo
{
    static const Schema& fields();
};

struct LegionApplyUserInfo
{
    static const Schema& fields();
};

// Who holds a post.
struct LegionManagerUser
{
    static const Schema& fields();
};

// A post with its rights.
struct LegionManagerInfo
{
    static const Schema& fields();
};

}
