/*
 * Puts the game's title, version, language and tip into a page's state, and registers the same
 * four keys for that page, so both functions must spell them alike.
 */
#include "screens/Brand.h"

#include "framework/core/SettingsAsset.h"
#include "framework/core/messages/RefData.h"
#include "framework/core/settings/TipTools.h"
#include "framework/core/texts/Localization.h"
#include "framework/shell/Game.h"
#include "framework/shell/device/AppNameSettings.h"

using namespace Qel;

void Brand::Fill(const Json& state)
{
    // Loaded on the first call and kept; the language is read afresh each time.
    static const auto names = LoadSettingsAsset<AppNameSettings>();
    const Language language = Localization::Instance().language;
    const auto wanted = language == Language::Chinese ? AppNameLanguage::China : AppNameLanguage::English;
    // Without a matching name the title is not set; of several, the last wins.
    for (const AppNameSingle& target : names.targets)
        if (target.language == wanted)
            state.Set("title", target.name);
    state.Set("version", Game::GetVersion());
    state.Set("language", Localization::LanguageToString(language));
    state.Set("tipInfo", TipTools::Get());
}

void Brand::RegisterRefData(std::string_view page)
{
    RefData::AddRef(page, "title", "标题");
    RefData::AddRef(page, "version", "版本");
    RefData::AddRef(page, "language", "语言");
    RefData::AddRef(page, "tipInfo", "提示信息");
}
