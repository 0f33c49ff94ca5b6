#pragma once

#include "game/records/schema/Schema.h"

// Table rows about the account: its levels, its attributes and the guides.
namespace project::core::Corvane {

struct AccountLevel
{
    static const Schema& fields();
};

// Names one numeric attribute of players, characters or legions.
struct RelationGroupInfo
{
    static const Schema& fields();
    static const Schema& managerFields() { return fields(); }

    // `group` is the whole table. The first row with that key counts.
    static std::optional<std::string> GetId(const Json& group, std::string_view key);
    // What `data`, a map by attribute id, holds for the attribute.
    static int32_t GetValue(const Json& group, const Json& data, std::string_view key, int32_t defaultValue);
};

struct GuideInfo
{
    static const Schema& fields();
};

struct GuideItem
{
    static const Schema& fields();
};

}
