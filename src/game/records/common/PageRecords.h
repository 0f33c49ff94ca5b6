#pragma once

#include "game/records/schema/Schema.h"

// Records that pages build themselves. Their schemas mostly serve as reference data.
namespace project::core::Corvane {

struct LogInfo
{
    static const Schema& fields();
};

// A notice of a battle for its page.
struct UiInfo
{
    static const Schema& fields();
};

// The state of a list that is loaded page by page. It also has the flag "end".
struct ListInfo
{
    static const Schema& fields();

    static Json Make(int32_t size);
    // Load and Last mark the list as loading. Last returns its last row, or null; the others return the
    // state.
    static Json Load(const Json& state);
    static Json Last(const Json& state);
    // A page with fewer rows than "size" is the last one.
    static Json Add(const Json& state, const Json& rows);
};

// A record before and after a change.
struct CompareInfo
{
    static const Schema& fields();
    static Json Make(const Json& old);
    static Json Make(const Json& changed, const Json& old);
};

struct ChatInfo
{
    static const Schema& fields();
};

struct BuffInfo
{
    static const Schema& fields();
};

}
