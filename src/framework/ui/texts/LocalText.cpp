/*
 * Asks Localization for a text, putting "language:" before keys that do not name their group: "ok"
 * becomes "language:ok".
 */
#include "framework/ui/texts/LocalText.h"

std::string Qel::LookUp(std::string_view key, TextGroup group)
{
    const Localization& texts = Localization::Instance();
    return texts.GetOnlineValue(group == TextGroup::Language ? "language:" + std::string(key)
                                                             : std::string(key));
}
