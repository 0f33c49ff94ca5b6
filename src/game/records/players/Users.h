#pragma once

#include "game/records/schema/Schema.h"

// The player and other players.
namespace project::core::Corvane {

struct SimpleUser
{
    static const Schema& fields();
};

struct OtherStatus
{
    static const Schema& fields();
};

struct OtherUserExtend
{
    static const Schema& fields();
};

// What the player may do with another one.
struct OtherHandle
{
    static const Schema& fields();
};

struct OtherUser
{
    static const Schema& fields();
    // The one record of that player which all hold who show him over time, such as chat and team. Whatever is
    // decoded of him later goes into it, and the page shows it.
    static Json Known(const std::string& userId);
};

// Decoding it replaces the relations "science", "user", "total" and "prop", and those of the player's legion.
struct UserExtend
{
    static const Schema& fields();
};

// The player's own record.
struct UserInfo
{
    static const Schema& fields();
};

}
