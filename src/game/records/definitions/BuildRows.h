#pragma once

#include "game/records/schema/Schema.h"

// The kinds of builds, and those that can be built now.
namespace project::core::Corvane {

// One effect of a level of a build or unit.
struct EffectInfo
{
    static const Schema& fields();
    // The values of the "attr" entries of a level's "effect", by attribute.
    static Json Attributes(const Json& level);
    // The same for any list of entries, added to an object.
    static void AddAttributes(const Json& entries, const Json& attributes);
};

struct BuildMode
{
    static const Schema& fields();
};

struct BuildLevelInfo
{
    static const Schema& fields();
};

struct BuildInfo
{
    static const Schema& fields();
};

// What a unit can build. Only the costs decide; the server checks the conditions.
struct CreateBuildInfo
{
    static const Schema& fields();
};

// What the legion can build, with its limits.
struct CreateLegionBuildInfo
{
    static const Schema& fields();
};

}
