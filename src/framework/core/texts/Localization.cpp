/*
 * Holds the current language and looks up texts in it. Choosing a language with Set only changes
 * which texts are wanted; Update or Refresh loads them. Online texts come from the loader as
 * MessagePack and are kept by group and name, while local texts are cut from plain lines that the
 * caller passes in. Both kinds split their keys with ParseKey. New online texts replace the old
 * ones only after they have been parsed in full.
 */
#include "framework/core/texts/Localization.h"

#include "engine/base/Log.h"
#include "engine/base/files/Resources.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "engine/base/values/MessagePack.h"
#include "engine/host/Device.h"
#include "framework/core/LogTools.h"
#include "framework/core/stores/CacheTools.h"

#include <array>

namespace Qel {

namespace {

// One row ties a language to its display name, which is also what gets stored, to its asset name
// and to the start of the device's language code. The last two can differ: Japanese has the file
// "jp" but the code "ja".
struct LanguageNames
{
    Language language;
    std::string_view display;
    std::string_view file;
    std::string_view device;
};

constexpr std::array<LanguageNames, 4> languages = {{{Language::Chinese, "中文", "zh", "zh"},
                                                     {Language::English, "English", "en", "en"},
                                                     {Language::Japanese, "日本語", "jp", "ja"},
                                                     {Language::Korean, "한국어", "ko", "ko"}}};

const LanguageNames& NamesOf(Language language)
{
    for (const LanguageNames& names : languages)
        if (names.language == language)
            return names;
    // Reached for Language::None, which has no row, so it takes the Chinese names.
    return languages[0];
}

std::optional<std::string> LoadPackaged(const std::string& name)
{
    const auto bytes = Resources::Find(name, AssetKind::Text);
    return bytes ? std::optional<std::string>(*bytes) : std::nullopt;
}

std::string AssetOf(Language language)
{
    return "language/" + std::string(NamesOf(language).file);
}

}

Localization& Localization::Instance()
{
    static auto& instance = *new Localization;
    return instance;
}

Localization::Localization() : load(LoadPackaged)
{
    // The stored value is a display name. Without one, the name of the device's language is used.
    Set(CacheTools::GetVal("language", GetLanguageString()));
}

void Localization::Set(std::string_view displayName)
{
    language = StringToLanguage(displayName);
}

void Localization::Refresh(std::string_view displayName)
{
    Set(displayName);
    Update();
}

void Localization::Update()
{
    std::optional<std::string> data = load(AssetOf(language));
    // English stands in only while there are no texts at all. Later, a language without an asset
    // leaves the earlier texts on display.
    if (!data && onlineTexts.empty())
        data = load(AssetOf(Language::English));
    if (!data)
        return;
    // Texts that can't be parsed are logged, and those already held stay.
    if (Result<OnlineTexts> texts = Parse(*data))
        onlineTexts = *std::move(texts);
    else
        Log::Error("{0}: {1}", AssetOf(language), texts.ErrorText());
}

void Localization::Update(const std::map<Language, std::string>& res)
{
    // Uses the language as it is now, so Set has to come first. When res lacks that language, the
    // earlier local texts stay.
    if (const auto text = res.find(language); text != res.end())
        localTexts = Cov(text->second);
}

std::string Localization::GetLocalValue(std::string_view key) const
{
    const auto text = localTexts.find(key);
    return text == localTexts.end() ? std::string(key) : text->second;
}

std::string Localization::GetOnlineValue(std::string_view key) const
{
    // A key without a colon can't name a group, so it gives an empty text like an unknown one.
    const auto parts = ParseKey(key);
    if (!parts)
        return {};
    const auto group = onlineTexts.find(parts->first);
    if (group == onlineTexts.end())
        return {};
    const auto text = group->second.find(parts->second);
    return text == group->second.end() ? std::string() : text->second;
}

std::vector<std::string> Localization::GetLanguageList()
{
    // Shorter than the table above: Japanese and Korean can be found by name but are not offered
    // here.
    return {std::string(LanguageToString(Language::Chinese)),
            std::string(LanguageToString(Language::English))};
}

std::string_view Localization::LanguageToString(Language l)
{
    return NamesOf(l).display;
}

Language Localization::StringToLanguage(std::string_view displayName)
{
    for (const LanguageNames& names : languages)
        if (names.display == displayName)
            return names.language;
    // An unknown name falls back to Chinese, while an unknown device language falls back to
    // English in GetLanguage.
    return Language::Chinese;
}

std::string_view Localization::LanguageFileName(Language l)
{
    return NamesOf(l).file;
}

Language Localization::GetLanguage()
{
    const std::string device = Device::Language();
    for (const LanguageNames& names : languages)
        if (device.starts_with(names.device))
            return names.language;
    return Language::English;
}

Result<Localization::OnlineTexts> Localization::Parse(std::string_view data)
{
    const Result<Value> rows = MessagePack::Read(data);
    if (!rows)
        return Error{rows.ErrorText()};
    try
    {
        OnlineTexts texts;
        for (const Value& row : rows->Items())
        {
            // A named string, because the parts below are views into it.
            const std::string key = row.At(0).ToText();
            // The row ["ui:ok", "Yes"] is stored as "Yes" under the group ui and the name ok. When
            // a key comes twice, emplace keeps the first text. A key without a colon is logged and
            // skipped, and the other rows still count.
            if (const auto parts = ParseKey(key))
                texts[std::string(parts->first)].emplace(parts->second, row.At(1).ToText());
            else
                LogTools::Error("ParseKey Error: {0}", key);
        }
        return texts;
    }
    catch (const DataError& error)
    {
        // A cell of the wrong kind throws and gives up the whole set, so the caller never gets
        // half of it.
        return Error{error.what()};
    }
}

Localization::LocalTexts Localization::Cov(std::string_view text)
{
    LocalTexts texts;
    for (const std::string& line : Text::Split(text, '\n'))
    {
        const auto parts = ParseKey(line);
        // Skips lines without a colon and a lone ":". The line "a:" passes and gives an empty
        // text.
        if (!parts || line.size() < 2)
            continue;
        std::string_view value = parts->second;
        // For a value of nothing but blanks the search gives npos; min turns that into the full
        // length, so the value becomes empty.
        value.remove_prefix(std::min(value.find_first_not_of(" \t\r"), value.size()));
        value.remove_prefix(std::min(value.find_first_not_of('"'), value.size()));
        // The line ok: "Yes" ends up as Yes under the key ok. In an empty value npos + 1 wraps to
        // 0, which keeps it empty.
        value = value.substr(0, value.find_last_not_of('"') + 1);
        texts.emplace(parts->first, value);
    }
    return texts;
}

std::optional<std::pair<std::string_view, std::string_view>> Localization::ParseKey(std::string_view key)
{
    const size_t colon = key.find(':');
    if (colon == key.npos)
        return {};
    const std::string_view rest = key.substr(colon + 1);
    // The second part ends at the next colon, if there is one: "a:b:c" gives a and b. Both are
    // views into key, which must outlive them.
    return std::pair(key.substr(0, colon), rest.substr(0, rest.find(':')));
}

}
