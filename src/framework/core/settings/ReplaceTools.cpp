/*
 * Looks up the text that stands for a name or for one typed thing. Both lookups search the same
 * list, which is loaded at the first call and kept for the run.
 */
#include "framework/core/settings/ReplaceTools.h"

#include "framework/core/SettingsAsset.h"

namespace Qel {

const FieldTable& ReplaceSettings::ReplaceItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ReplaceItem>("ReplaceItem")
            .Add("key", &ReplaceItem::key, "A name, or type|id for the mark of one thing")
            .Add("value", &ReplaceItem::value, "The text that stands for it");
    return table;
}

const FieldTable& ReplaceSettings::Fields()
{
    static const FieldTable table = FieldTable::Of<ReplaceSettings>("ReplaceSettings")
                                        .Add("replaceItems", &ReplaceSettings::replaceItems,
                                             "Texts that stand for things, each key once");
    return table;
}

ReplaceSettings ReplaceTools::LoadSettings()
{
    return LoadSettingsAsset<ReplaceSettings>();
}

std::string ReplaceTools::Get(std::string_view key)
{
    static const ReplaceSettings settings = LoadSettings();
    // The first entry with an equal key wins; the comparison is exact, upper and lower case
    // included.
    for (const ReplaceSettings::ReplaceItem& item : settings.replaceItems)
        if (item.key == key)
            return item.value;
    return {};
}

std::string ReplaceTools::GetSprite(std::string_view type, std::string_view id)
{
    // Type "item" and id "7" are looked up as "item|7", so marks share the list with plain names
    // without meeting them.
    return Get(Format("{0}|{1}", type, id));
}

}
