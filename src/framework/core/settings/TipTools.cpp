/*
 * Steps through a list of tips, keeping the current index in the cache so that Get and Next agree
 * on the place.
 */
#include "framework/core/settings/TipTools.h"

#include "framework/core/SettingsAsset.h"
#include "framework/core/stores/CacheTools.h"

namespace Qel {

const FieldTable& TipSettings::Fields()
{
    static const FieldTable table = FieldTable::Of<TipSettings>("TipSettings")
                                        .Add("tipItems", &TipSettings::tipItems,
                                             "The text keys of the tips, in the order they are shown");
    return table;
}

namespace TipTools {

constexpr std::string_view key = "TipTools-indexKey";

static const std::vector<std::string>& List()
{
    static const std::vector<std::string> list = LoadSettings().tipItems;
    return list;
}

TipSettings LoadSettings()
{
    return LoadSettingsAsset<TipSettings>();
}

std::string Get()
{
    if (List().empty())
        return {};
    // A negative index turns into a huge size_t and so fails the range test too.
    const auto index = size_t(GetIndex());
    return List()[index < List().size() ? index : 0];
}

std::string Next()
{
    // The sum is made in 64 bits, as the largest int32_t would overflow. With 3 tips, index 2
    // gives 3, which wraps to 0.
    const int64_t next = int64_t(GetIndex()) + 1;
    SetIndex(next > 0 && next < int64_t(List().size()) ? int32_t(next) : 0);
    return Get();
}

int32_t GetIndex()
{
    return CacheTools::GetVal(key, 0);
}

void SetIndex(int32_t index)
{
    CacheTools::SetVal(key, index);
}

}

}
