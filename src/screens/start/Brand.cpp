/*
 * Gives the pages of the start a common set of keys and their values: With declares the four keys,
 * and Fill writes them, again after each change of language.
 */
#include "screens/start/Brand.h"

#include "framework/core/SettingsAsset.h"
#include "framework/core/settings/TipTools.h"
#include "framework/core/texts/Localization.h"
#include "framework/shell/Game.h"
#include "framework/shell/device/AppNameSettings.h"

using namespace Qel;

Json Brand::Fill(const Json& state)
{
    static const auto names = LoadSettingsAsset<AppNameSettings>();
    const Language language = Localization::Instance().language;
    // Any language but Chinese takes the English name. If no target has it, "title" keeps its
    // value.
    const auto wanted = language == Language::Chinese ? AppNameLanguage::China : AppNameLanguage::English;
    for (const AppNameSingle& target : names.targets)
        if (target.language == wanted)
            state.Set("title", target.name);
    state.Set("version", Game::GetVersion());
    state.Set("language", Localization::LanguageToString(language));
    state.Set("tipInfo", TipTools::Get());
    return state;
}

StateKeys Brand::With(StateKeys keys)
{
    keys.insert(keys.end(),
                {{"title", "标题"}, {"version", "版本"}, {"language", "语言"}, {"tipInfo", "提示信息"}});
    return keys;
}
