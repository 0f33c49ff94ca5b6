#pragma once

#include "game/records/schema/Schema.h"

// The props and equipment of the player and of the player's units.
namespace project::core::Corvane {

struct UserPropInfo
{
    static const Schema& fields();
};

struct PropInUserInfo
{
    static const Schema& fields();
};

struct UserEquipInfo
{
    static const Schema& fields();

    // Writes "compare" and "compareAbs" into the effects of both records. A pair has them as "old" and "new".
    static void CompareEffect(const Json& pair);
    static void CompareEffect(const Json& a, const Json& b);
    // The "content" of each effect by its "attr".
    static Json GetAttr(const Json& effects);
    // a minus b, for each key of a.
    static Json Compare(const Json& a, const Json& b);
    static void SaveCompare(const Json& effects, const Json& differences);
};

struct EquipInUserInfo
{
    static const Schema& fields();
};

}
