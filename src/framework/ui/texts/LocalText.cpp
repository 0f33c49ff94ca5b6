#include "framework/ui/texts/LocalText.h"

#include "framework/core/Localization.h"

std::string Qel::LookUp(std::string_view key, TextGroup group)
{
    const Localization& texts = Localization::Instance();
    return texts.GetOnlineValue(group == TextGroup::Language ? "language:" + std::string(key)
                                                             : std::string(key));
}
