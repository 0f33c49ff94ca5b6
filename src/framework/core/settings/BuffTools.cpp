/*
 * Translates the name of a buff effect into the key that is displayed for it. The settings asset
 * is loaded at the first lookup and kept for the run, so later changes to the asset are not seen.
 */
#include "framework/core/settings/BuffTools.h"

#include "framework/core/SettingsAsset.h"

namespace Qel {

const FieldTable& BuffSettings::BuffItem::Fields()
{
    static const FieldTable table = FieldTable::Of<BuffItem>("BuffItem")
                                        .Add("key", &BuffItem::key, "The effect's name in the buff's row")
                                        .Add("type", &BuffItem::type, "The display key that is shown for it");
    return table;
}

const FieldTable& BuffSettings::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BuffSettings>("BuffSettings")
            .Add("buffItems", &BuffSettings::buffItems, "Effects that players are told about, each key once");
    return table;
}

BuffSettings BuffTools::LoadSettings()
{
    return LoadSettingsAsset<BuffSettings>();
}

std::string BuffTools::Get(std::string_view key)
{
    static const BuffSettings settings = LoadSettings();
    // A linear search: if a key stood twice, the first entry would win.
    for (const BuffSettings::BuffItem& item : settings.buffItems)
        if (item.key == key)
            return item.type;
    return {};
}

}
