/*
 * Maps key names to element numbers and back, and builds extension lists with one element for each
 * key. A lookup by name scans the list, so the first of two equal names wins and an unknown one
 * gives -1, which List passes on in its place. Merge works on the result of MergeExtend and relies
 * on its check that the defaults do not outnumber the keys.
 */
#include "game/mapdata/wire/GOD.h"

#include "engine/base/text/Format.h"
#include "framework/client/logic/map/ChessData.h"
#include "game/mapdata/wire/SubmitData.h"

#include <algorithm>
#include <utility>

namespace Qel::MapData {

using Corvane::Logic::ExtendItem;

int32_t GOD::Get(std::string_view name) const
{
    const auto found = std::ranges::find(names, name);
    return found == names.end() ? -1 : static_cast<int32_t>(found - names.begin());
}

const std::string& GOD::Get(int32_t index) const
{
    if (index < 0 || std::cmp_greater_equal(index, names.size()))
        throw DataError(::Format("there is no key {0} among {1}", index, names.size()));
    return names[index];
}

std::vector<int32_t> GOD::List(const std::vector<std::string>& wanted) const
{
    std::vector<int32_t> places;
    for (const std::string& name : wanted)
        places.push_back(Get(name));
    return places;
}

std::vector<ExtendItem> GOD::MergeExtend(std::span<const Value> defaults) const
{
    if (defaults.size() > names.size())
        throw DataError(::Format("{0} defaults for {1} keys", defaults.size(), names.size()));
    std::vector<ExtendItem> items;
    for (size_t i = 0; i < names.size(); ++i)
        items.emplace_back(static_cast<int32_t>(i), i < defaults.size() ? defaults[i] : Value());
    return items;
}

Value GOD::Merge(std::span<const Value> defaults) const
{
    // Three keys and the single default 7 give [7, [1, nil], [2, nil]]. The choice goes by number
    // and not by value, so a default that is itself nil stays a plain nil.
    return Wire::Each(MergeExtend(defaults), [&](const ExtendItem& item) {
        return std::cmp_less(item.No, defaults.size()) ? item.Value : Value(ValueArray{item.No, nullptr});
    });
}

}
