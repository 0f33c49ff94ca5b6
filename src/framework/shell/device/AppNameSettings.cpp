/*
 * Ties the enum's numbers and the members of the title settings to their names; each table is a
 * static, so what is returned stays valid after the call.
 */
#include "framework/shell/device/AppNameSettings.h"

namespace Qel {

std::span<const EnumName> NamesOf(AppNameLanguage)
{
    // The numbers are those of the enum's values.
    static constexpr EnumName names[] = {{0, "English"}, {1, "China"}};
    return names;
}

const FieldTable& AppNameSingle::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AppNameSingle>("AppNameSingle")
            .Add("language", &AppNameSingle::language, "For players of this language")
            .Add("name", &AppNameSingle::name, "The title");
    return table;
}

const FieldTable& AppNameSettings::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AppNameSettings>("AppNameSettings")
            .Add("targets", &AppNameSettings::targets, "The title in each language");
    return table;
}

}
