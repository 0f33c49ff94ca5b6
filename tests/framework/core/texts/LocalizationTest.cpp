/*
 * Checks how a language is named and chosen and how its texts are found, the online ones from
 * assets and the local ones from lines. Localization is one shared instance, so texts stay loaded
 * from one call to the next. The first test changes the environment and the device settings and
 * puts both back.
 */
#include "framework/core/texts/Localization.h"

#include "engine/base/Log.h"
#include "engine/base/values/MessagePack.h"
#include "engine/host/Device.h"
#include "framework/core/LogTools.h"
#include "tests/support/TestAssets.h"

#include <gmock/gmock.h>

using namespace Qel;

TEST(Localization, NamesLanguages)
{
    EXPECT_EQ(Localization::StringToLanguage("English"), Language::English);
    // Case matters, and an unknown name falls back to Chinese.
    EXPECT_EQ(Localization::StringToLanguage("english"), Language::Chinese);
    EXPECT_EQ(Localization::LanguageToString(Language::None), "中文");
    EXPECT_EQ(Localization::LanguageFileName(Language::Japanese), "jp");
    EXPECT_THAT(Localization::GetLanguageList(), testing::ElementsAre("中文", "English"));

    const char* kept = std::getenv("LC_ALL");
    // Copied at once, because setenv may make the pointer from getenv invalid.
    const std::string locale = kept ? kept : "";
    // Region and encoding are ignored, and a locale with no language of its own here gives
    // English.
    for (const auto& [device, language] : {std::pair("zh_TW.UTF-8", "中文"), std::pair("ko_KR", "한국어"),
                                           std::pair("de_DE.UTF-8", "English"), std::pair("C", "English")})
    {
        setenv("LC_ALL", device, 1);
        EXPECT_EQ(Localization::GetLanguageString(), language) << device;
    }
    kept ? setenv("LC_ALL", locale.c_str(), 1) : unsetenv("LC_ALL");

    DeviceSettings settings;
    settings.language = "ja";
    Device::Use(settings);
    EXPECT_EQ(Localization::GetLanguage(), Language::Japanese);
    Device::Use({});
}

TEST(Localization, KeepsTheTextsOfALanguageThatHasNone)
{
    const TestAssets assets({
        {"logsettings", AssetKind::Settings, R"({"error": true})"},
        {"language/en", AssetKind::Text,
         MessagePack::Write(ValueArray{ValueArray{"language:ok", "OK"}, ValueArray{"bad", "x"},
                                       ValueArray{"language:go:on", "Go"}})},
        {"language/zh", AssetKind::Text, "broken"},
    });
    LogTools::LoadSettings();
    const Log::Capture capture;
    Localization& texts = Localization::Instance();
    texts.Refresh("日本語"); // the first language of all has no texts
    EXPECT_EQ(texts.GetOnlineValue("language:ok"), "OK");
    EXPECT_EQ(capture.Count("ParseKey Error: bad"), 1u);
    texts.Refresh("中文");
    // Chinese is broken and Korean has no asset, so the English texts still answer, although the
    // abbreviation follows the language asked for.
    texts.Refresh("한국어");
    EXPECT_EQ(texts.GetLanguageAbbreviation(), "ko");
    // Two parts of a key count: the extra one is ignored here, and language:go finds what was
    // stored as language:go:on.
    EXPECT_EQ(texts.GetOnlineValue("language:ok:more"), "OK");
    EXPECT_EQ(texts.GetOnlineValue("language:go"), "Go");
    for (const char* key : {"language:none", "other:ok", "ok", ""})
        EXPECT_EQ(texts.GetOnlineValue(key), "") << key;
}

TEST(Localization, ReadsLocalLines)
{
    Localization& texts = Localization::Instance();
    texts.Set(Language::English);
    EXPECT_EQ(texts.GetLocalValue("title"), "title");
    // The value ends at the second colon, so a gives b. Quotes are trimmed from both ends, here
    // two from the last one, while the inner quote stays. A line without a colon makes no entry,
    // and its key answers with itself.
    texts.Update({{Language::English, "title: \"Six \"Borders\"\"\na:b:c\n:\nnone\nempty:\n"}});
    EXPECT_EQ(texts.GetLocalValue("title"), "Six \"Borders");
    EXPECT_EQ(texts.GetLocalValue("a"), "b");
    EXPECT_EQ(texts.GetLocalValue("empty"), "");
    EXPECT_EQ(texts.GetLocalValue("none"), "none");
}
