/*
 * Reads the authored settings and language tables from the source folder and checks what holds
 * between them: lists are filled, keys agree with what they describe, and each text that a setting
 * names exists. Authored and Texts report a file that can't be read as a failure and go on with
 * empty content, so one missing file doesn't hide the other findings.
 */
#include "engine/base/files/Files.h"
#include "framework/core/settings/BuffTools.h"
#include "framework/core/settings/FormationTools.h"
#include "framework/core/settings/ScreenTools.h"
#include "framework/core/settings/SoundTools.h"
#include "framework/core/settings/TipTools.h"

#include <gmock/gmock.h>
#include <map>

using namespace Qel;

namespace {

// The packer has checked the fields; here is what they must hold together.
template <class T>
T Authored()
{
    // The file is named after the class, so a renamed class needs its file renamed too.
    const std::string name(T::Fields().ClassName());
    const Result<std::string> text = Files::Read(SOURCE_FOLDER "/content/settings/" + name + ".json");
    EXPECT_TRUE(text) << name;
    T settings;
    FieldContext context;
    if (text)
        T::Fields().Read(&settings, Json::ParseOrMissing(*text), context);
    return settings;
}

// The texts of a language by key, which come as rows of key and text.
std::map<std::string, std::string> Texts(const std::string& language)
{
    const Result<std::string> text =
        Files::Read(SOURCE_FOLDER "/content/tables/language/" + language + ".json");
    const Json rows = text ? Json::ParseOrMissing(*text) : Json();
    EXPECT_GT(rows.Count(), 0u) << language;
    std::map<std::string, std::string> texts;
    for (size_t i = 0; i < rows.Count(); i++)
        EXPECT_TRUE(texts.emplace(rows.At(i).At(0).ToText(), rows.At(i).At(1).ToText()).second)
            << "twice: " << rows.At(i).Write();
    return texts;
}

}

TEST(SettingsContent, ListsAreComplete)
{
    const ScreenSettings screen = Authored<ScreenSettings>();
    for (const auto* items : {&screen.FullItems, &screen.SizeItems, &screen.QualityItems,
                              &screen.ResolutionItems, &screen.FrameRateItems})
        EXPECT_FALSE(items->empty());
    // One value of the enum has no sound, hence the minus one.
    EXPECT_EQ(Authored<SoundSettings>().SoundItems.size(), NamesOf(SoundType()).size() - 1);
    for (const auto& formation : Authored<FormationSettings>().formationItems)
        EXPECT_EQ(formation.key, std::to_string(formation.values.size()));
}

TEST(SettingsContent, EachTextStandsInBothLanguages)
{
    const auto english = Texts("en");
    const auto chinese = Texts("zh");
    // With equal counts, finding each English key among the Chinese ones proves that both sets are
    // the same; the keys below then need looking up in English only.
    ASSERT_EQ(english.size(), chinese.size());
    for (const auto& [key, text] : english)
        EXPECT_TRUE(text != "" && chinese.contains(key) && chinese.at(key) != "") << key;

    std::vector<std::string> keys = Authored<TipSettings>().tipItems;
    for (const auto& item : Authored<BuffSettings>().buffItems)
        keys.push_back(item.type);
    for (const auto& item : Authored<ScreenSettings>().QualityItems)
        keys.push_back(item.name);
    for (const std::string& key : keys)
        EXPECT_TRUE(english.contains("language:" + key)) << key;
}
