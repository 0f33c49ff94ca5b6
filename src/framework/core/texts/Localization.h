#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Qel {

enum class Language : int8_t
{
    None = -1,
    Chinese,
    English,
    Japanese,
    Korean
};

// The current language and its texts. Main thread.
//
// What widgets show are the online texts, "group:name". They come through a loader: from the packaged texts
// at first, later from whoever plugs in downloaded ones.
class Localization
{
public:
    using LocalTexts = std::map<std::string, std::string, std::less<>>;
    using OnlineTexts = std::map<std::string, LocalTexts, std::less<>>; // by group, then by name
    // The bytes of a text asset such as "language/en", or none.
    using TextLoader = std::function<std::optional<std::string>(const std::string& name)>;

    // Made at the first use, in the stored language or that of the device; its texts wait for Update.
    static Localization& Instance();
    void SetLoader(TextLoader loader) { load = std::move(loader); }

    void Set(std::string_view displayName);
    void Set(Language l) { language = l; }
    // In the given language with its texts.
    void Refresh(std::string_view displayName);
    // Reads the online texts of the current language. Where there are none the earlier ones stay; at the
    // start the English ones stand in.
    void Update();
    // The local texts of the current language.
    void Update(const std::map<Language, std::string>& res);

    // The key itself when there is no such text.
    std::string GetLocalValue(std::string_view key) const;
    // Empty when there is no such text.
    std::string GetOnlineValue(std::string_view key) const;
    std::string_view GetLanguageAbbreviation() const { return LanguageAbbreviation(language); }

    // The display names to choose from.
    static std::vector<std::string> GetLanguageList();
    static std::string_view LanguageToString(Language l);
    // Chinese for any other text.
    static Language StringToLanguage(std::string_view displayName);
    // "zh", "en", "jp" or "ko".
    static std::string_view LanguageFileName(Language l);
    static std::string_view LanguageAbbreviation(Language l) { return LanguageFileName(l); }
    // That of the device, English for languages without texts.
    static Language GetLanguage();
    static std::string_view GetLanguageString() { return LanguageToString(GetLanguage()); }

    // From a MessagePack array of rows ["group:name", text].
    static Result<OnlineTexts> Parse(std::string_view data);
    // Lines of key:"text".
    static LocalTexts Cov(std::string_view text);
    // Group and name; none without a ":".
    static std::optional<std::pair<std::string_view, std::string_view>> ParseKey(std::string_view key);

    Language language = Language::None;

private:
    Localization();

    TextLoader load;
    LocalTexts localTexts;
    OnlineTexts onlineTexts;
};

}
