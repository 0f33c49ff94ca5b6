/*
 * Compares the keys that a scene's JSON names with the keys that its page class registers.
 * CheckPage makes one PageReader for a scene: TakeKeys runs the page's own registration and keeps
 * what that added, then CheckFile walks the objects and enters the templates they show. TakeKeys
 * has to come first, or every key would seem unregistered. The registered keys, the refresh keys
 * seen so far and the visited files are shared by the whole walk, while the current place changes
 * with each file so that a mistake gets the right path and line.
 */
#include "tools/packer/PageCheck.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/base/files/Files.h"
#include "engine/base/json/JsonPlaces.h"
#include "engine/base/text/Text.h"
#include "engine/tree/Classes.h"
#include "framework/core/messages/RefData.h"
#include "framework/core/messages/UIKey.h"

#include <algorithm>
#include <filesystem>
#include <set>

namespace {

using Keys = std::vector<std::string>;

// The values of "value-label" entries, without the first ones.
Keys ValuesOf(std::string_view type, size_t skipped = 0)
{
    // An entry "7-Open" gives "7"; one without a dash is kept whole, because substr then runs to
    // the end.
    Keys values;
    const std::vector<std::string> entries = Qel::RefData::GetRefList(type);
    for (size_t i = skipped; i < entries.size(); i++)
        values.push_back(entries[i].substr(0, entries[i].find('-')));
    return values;
}

// Paths of lists that start at each element, not at the page's state.
bool LooksIntoElements(std::string_view field)
{
    return field == "filterKey" || field == "idKey" || field == "peopleKey" || field == "selfKey";
}

class PageReader
{
public:
    PageReader(const std::string& content, Mistakes& mistakes) : content(content), mistakes(mistakes) {}

    // Whether there is such a page.
    bool TakeKeys(const std::string& page)
    {
        // The page is found by its class name; without such a function nothing is registered and
        // the caller skips the scene.
        const auto registerKeys = Classes::Function<void()>(page, "RegisterRefData");
        if (!registerKeys)
            return false;
        // The lists are global and may already hold entries, so their sizes are taken before the
        // page registers. With 5 events before and 8 after, only the last 3 become eventKeys.
        const size_t events = ValuesOf(Qel::UIKey::EVENT_KEY).size();
        const size_t pages = ValuesOf(Qel::UIKey::DATA_KEY).size();
        registerKeys();
        eventKeys = ValuesOf(Qel::UIKey::EVENT_KEY, events);
        // Each new entry here is itself the name of a list, and the values of that list are the
        // data keys.
        for (const std::string& own : ValuesOf(Qel::UIKey::DATA_KEY, pages))
            for (std::string& key : ValuesOf(own))
                dataKeys.push_back(std::move(key));
        return true;
    }

    void CheckFile(const std::string& path, bool isPageData = true)
    {
        // A file is walked once per scene. This ends the recursion of templates that show each
        // other and keeps a shared template from being told twice.
        if (!files.insert(path).second)
            return;
        const auto text = Files::Read(path);
        JsonPlaces places;
        const auto json = Json::Parse(text ? *text : "", &places);
        if (!json)
            return; // told already
        // The old place waits in outer while this file is walked and returns afterwards, so an
        // object after a nested template is again told under its own file. The pointer to the
        // local places is valid only between the two swaps. FindItems goes first because an object
        // may be named as an item by one that stands later.
        Place outer = {path, &places, {}};
        std::swap(outer, place);
        FindItems(*json);
        CheckObjects(*json, isPageData);
        std::swap(outer, place);
    }

private:
    struct Place
    {
        std::string path;
        const JsonPlaces* places = nullptr;
        std::set<std::string> items; // references to what is bound to parts of the data
    };

    template <class Visit>
    static void EachComponent(const Json& object, Visit visit)
    {
        // A component is an object with a single member, {"ClassName": {fields}}; entries of
        // another shape are passed over.
        const Json components = object["components"];
        for (size_t i = 0; i < components.Count(); i++)
            if (const Json holder = components.At(i); holder.IsObject() && holder.Count() == 1)
                visit(holder.NameAt(0), holder.At(0));
    }

    void FindItems(const Json& json)
    {
        if (json.IsArray())
            for (size_t i = 0; i < json.Count(); i++)
                FindItems(json.At(i));
        if (!json.IsObject())
            return;
        EachComponent(json, [this](const std::string& name, const Json& fields) {
            // CheckObjects looks up "#" and the id, so only texts like "#12" can ever match.
            place.items.insert(fields["item"].ToText());
            for (size_t i = 0; name == "MultipleListHelper" && i < fields["list"].Count(); i++)
                place.items.insert(fields["list"][i].ToText());
        });
        FindItems(json["children"]);
    }

    // The flag can only turn from true to false on the way down: below an object bound to a part
    // of the data, paths no longer start at the page's state.
    void CheckObjects(const Json& json, bool isPageData)
    {
        if (json.IsArray())
            for (size_t i = 0; i < json.Count(); i++)
                CheckObjects(json.At(i), isPageData);
        if (!json.IsObject())
            return;
        const bool isBoundToPage = isPageData && !place.items.contains("#" + json["id"].ToText());
        if (json.Has("template"))
            CheckFile(content + "/templates/" + json["template"].ToText() + ".json", isBoundToPage);
        // Such components give the children a part of the data. The object's own fields are still
        // checked against the page.
        bool handsOnPart = false;
        EachComponent(json, [&](const std::string& name, const Json& fields) {
            CheckFields(name, fields, isBoundToPage);
            handsOnPart |= name.starts_with("Deep") || name == "RelationGroupAttrHelper" ||
                           name == "MapListHelper" || name == "TeachListHelper" || name.starts_with("Chat");
        });
        CheckObjects(json["children"], isBoundToPage && !handsOnPart);
    }

    void CheckFields(const std::string& className, const Json& fields, bool isPageData)
    {
        const ComponentType* type = Classes::FindComponent(className);
        for (size_t i = 0; i < fields.Count(); i++)
        {
            // Elements of a list are searched for event and refresh keys, but their paths are not
            // checked.
            const Json value = fields.At(i);
            if (value.IsArray())
                for (size_t k = 0; k < value.Count(); k++)
                    CheckFields(className, value.At(k), false);
            if (!fields.IsObject())
                continue;
            const std::string& name = fields.NameAt(i);
            const TableField* field = type && type->fields ? type->fields->Find(name) : nullptr;
            // A value is either the text itself or an object that holds it under "key".
            const std::string text = value.IsObject() ? value["key"].ToText() : value.ToText();
            if (name == "eventKey" && !text.empty())
                CheckKey(text, eventKeys, className + ".eventKey", fields, i);
            else if (name == "childRefreshKey" && !refreshKeys.insert(text).second)
                Tell(fields, i, className + ".childRefreshKey \"" + text + "\" stands here twice");
            else if (isPageData && field && field->kind == "path" && !LooksIntoElements(name) && text != "-1")
                CheckPath(text, className + "." + name, fields, i);
        }
    }

    // Part by part, as deep as the page has registered keys such as "user.name". Indexes end the check.
    void CheckPath(const std::string& path, const std::string& field, const Json& holder, size_t index)
    {
        // With "user.name", first "user" is sought among the first parts of all keys, then
        // "user.name" among the keys that begin with "user.". If no key goes that deep, the rest
        // is accepted. Of "list[0].id" only "list" is checked.
        const std::string plain = path.substr(0, path.find('['));
        for (size_t begin = 0; begin < plain.size();)
        {
            const size_t end = std::min(plain.find('.', begin), plain.size());
            Keys known;
            for (const std::string& key : dataKeys)
                if (key.starts_with(plain.substr(0, begin)))
                    known.push_back(key.substr(0, key.find('.', begin)));
            if ((begin > 0 && known.empty()) || !CheckKey(plain.substr(0, end), known, field, holder, index))
                return;
            begin = end + 1;
        }
    }

    bool CheckKey(const std::string& key, const Keys& known, const std::string& field, const Json& holder,
                  size_t index)
    {
        if (std::ranges::find(known, key) != known.end())
            return true;
        // The hint about AddEvents depends on the address of the list, so callers must pass
        // eventKeys itself and not a copy.
        const std::string_view nearest = Text::Nearest(key, {known.begin(), known.end()});
        Tell(holder, index,
             field + " names \"" + key + "\", which the page has not registered" +
                 (&known == &eventKeys ? " with PageKeys::AddEvents" : "") +
                 (nearest.empty() ? "" : "; the nearest is \"" + std::string(nearest) + "\""));
        return false;
    }

    void Tell(const Json& holder, size_t index, const std::string& text)
    {
        // The holder must belong to the file of the current place, whose table of lines is asked.
        mistakes.Add(place.path, "line " + std::to_string(place.places->LineOf(holder, index)) + ": " + text);
    }

    const std::string& content;
    Mistakes& mistakes;
    Keys eventKeys;
    Keys dataKeys;
    std::set<std::string> refreshKeys;
    std::set<std::string> files;
    Place place;
};

}

void CheckPage(const std::string& content, const std::string& scene, Mistakes& mistakes)
{
    // A scene file "Land.json" belongs to the class "game.Page.LandPage".
    PageReader reader(content, mistakes);
    if (reader.TakeKeys("game.Page." + std::filesystem::path(scene).stem().string() + "Page"))
        reader.CheckFile(scene);
}
