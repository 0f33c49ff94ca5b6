/*
 * Sums the listed members of the bound object and hands the result to one badge.
 */
#include "framework/ui/lists/ManyBadgeHelper.h"

#include "engine/base/maths/Rounding.h"
#include "framework/ui/Beside.h"

namespace Qel {

const FieldTable& ManyBadgeHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ManyBadgeHelper>("ManyBadgeHelper")
            .Base<NodeHelper>()
            .Add("keys", &ManyBadgeHelper::keys, "The object's members with the counts")
            .Add("badgeHelper", &ManyBadgeHelper::badgeHelper, "The badge that gets the sum");
    return table;
}

void ManyBadgeHelper::BindObject(const Json& object)
{
    int64_t sum = 0;
    // A key listed twice is counted twice; with no keys the sum is 0.
    for (const std::string& key : keys)
        sum += object[key].ToInt();
    // Added up in 64 bits and narrowed only here.
    Required(badgeHelper, "badgeHelper").SetValue(WrapInt32(sum));
}

}
