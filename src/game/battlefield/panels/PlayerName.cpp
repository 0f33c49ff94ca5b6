/*
 * Looks up the game's own names in the offline edition and passes others through unchanged.
 */
#include "game/battlefield/panels/PlayerName.h"

#include "framework/startup/Project.h"

const FieldTable& PlayerName::Fields()
{
    static const FieldTable table = FieldTable::Of<PlayerName>("PlayerName").Base<TextHelper>();
    return table;
}

std::string PlayerName::Translated(std::string_view name)
{
    const bool isGiven = Qel::Project::Single() && (name == "体验玩家" || name.starts_with("电脑-"));
    const std::string translated = isGiven ? Qel::LookUp(name, Qel::TextGroup::Language) : "";
    // Without a translation the name is shown as it stands.
    return translated.empty() ? std::string(name) : translated;
}
