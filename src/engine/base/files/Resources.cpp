/*
 * Searches the opened packs by name and kind, and reads settings from them into records. A name is
 * checked and put in lower case before the search, and the answer is a view into the pack. The
 * list of packs has no lock, so opening and closing must not overlap with a search.
 */
#include "engine/base/files/Resources.h"

#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/json/JsonPlaces.h"
#include "engine/base/text/Text.h"

#include <set>

namespace {

std::vector<std::shared_ptr<const Pack>>& Packs()
{
    static std::vector<std::shared_ptr<const Pack>> packs;
    return packs;
}

// Puts the name of the settings before each mistake. It only views that name, so it must not
// outlive the call that made it.
class SettingsContext : public FieldContext
{
public:
    explicit SettingsContext(std::string_view name) : name(name) {}
    void Report(const std::string& text) override { Log::Error("{0}: {1}", name, text); }
    int LineOf(const Json& holder, size_t index) override { return places.LineOf(holder, index); }

    JsonPlaces places;

private:
    std::string_view name;
};

}

namespace Resources {

void Open(std::shared_ptr<const Pack> pack)
{
    Packs().push_back(std::move(pack));
}

void CloseAll()
{
    Packs().clear();
}

std::optional<std::string_view> Find(std::string_view name, AssetKind kind)
{
    if (!Files::StaysInside(name))
    {
        Log::Warning("No asset has such a name: {0}", Files::SafeName(name));
        return {};
    }
    const std::string lowerName = Text::Lower(name);
    // The pack that was opened first wins when several have the same asset.
    for (const auto& pack : Packs())
        if (const auto bytes = pack->Find(lowerName, kind))
            return bytes;
    return {};
}

std::vector<std::string> Under(std::string_view folder, AssetKind kind)
{
    std::string start = Text::Lower(folder);
    // The slash keeps "ui" from also matching "ui2/button". An empty folder stays empty and
    // matches every name.
    if (!start.empty() && !start.ends_with('/'))
        start += '/';
    // A name that several packs have appears once, and the set keeps the order.
    std::set<std::string> names;
    for (const auto& pack : Packs())
        for (const Pack::Item& item : pack->Items())
            if (item.kind == kind && item.name.starts_with(start))
                names.emplace(item.name);
    return {names.begin(), names.end()};
}

bool ReadSettings(std::string_view name, const FieldTable& table, void* record)
{
    const auto text = Find(name, AssetKind::Settings);
    if (text)
        ReadSettingsText(name, *text, table, record);
    // Tells only whether the asset was found: a text with mistakes still gives true, and the
    // mistakes go to the log.
    return text.has_value();
}

void ReadSettingsText(std::string_view name, std::string_view text, const FieldTable& table, void* record)
{
    SettingsContext context(name);
    // Parsing fills the places, from which the context finds the line of a value while the table
    // reads it. A text that cannot be parsed leaves the record as it was.
    if (const auto settings = Json::Parse(text, &context.places))
        table.Read(record, *settings, context);
    else
        context.Report(settings.ErrorText());
}

}
