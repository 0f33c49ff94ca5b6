/*
 * Finds the formation for a number of members and scales its offsets to the squad's radius. The
 * settings are loaded once, at the first lookup.
 */
#include "framework/core/settings/FormationTools.h"

#include "framework/core/SettingsAsset.h"

namespace Qel {

const FieldTable& FormationSettings::FormationItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<FormationItem>("FormationItem")
            .Add("key", &FormationItem::key, "The number of members")
            .Add("values", &FormationItem::values, "Where each stands, for a squad of radius 1");
    return table;
}

const FieldTable& FormationSettings::Fields()
{
    static const FieldTable table =
        FieldTable::Of<FormationSettings>("FormationSettings")
            .Add("formationItems", &FormationSettings::formationItems, "One formation for each number");
    return table;
}

FormationSettings FormationTools::LoadSettings()
{
    return LoadSettingsAsset<FormationSettings>();
}

std::vector<Vec2f> FormationTools::Get(int32_t key, float radius)
{
    static const FormationSettings settings = LoadSettings();
    // Keys are stored as text, so 3 matches only "3", not "03".
    const std::string count = std::to_string(key);
    for (const FormationSettings::FormationItem& item : settings.formationItems)
    {
        if (item.key != count)
            continue;
        // A copy is scaled, since the settings are shared by later calls. With radius 2, an offset
        // of (0.5, -1) becomes (1, -2).
        std::vector<Vec2f> offsets = item.values;
        for (Vec2f& offset : offsets)
            offset = {offset.x * radius, offset.y * radius};
        return offsets;
    }
    return {};
}

}
