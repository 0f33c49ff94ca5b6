/*
 * Checks that names in the content lead to something: scenes, text keys, icons, effects and
 * sounds. The constructor gathers the known scenes and texts and at once checks the languages,
 * tables, settings and manifests; CheckObject later uses the gathered sets for the objects of one
 * file. Lookups of names end in CheckName, which reports an unknown one with its line and the
 * nearest known name. The resources must be open before the constructor runs, or no asset would be
 * found.
 */
#include "tools/packer/NameCheck.h"

#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "engine/base/json/JsonPlaces.h"
#include "engine/base/text/DatePattern.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "engine/tree/SceneObject.h"

#include <filesystem>
#include <map>
#include <regex>

// A slot whose value is the name of an asset in a folder.
struct AssetSlot
{
    // The table's file name without its extension: "card" stands for card.json.
    std::string_view table;
    // The member of a row that holds the name; a row where it is empty is not checked.
    std::string_view slot;
    // Must end with a slash, since its whole length is cut off the front of the asset names.
    std::string_view folder;
    AssetKind kind;
};

namespace {

// Missing when the file is not there or broken, which its own step reports.
Json ReadPlaced(const std::string& path, JsonPlaces& places)
{
    // The parse notes in places where the values stand, so LineOf has to be asked of the same
    // places that were handed in here.
    const auto text = Files::Read(path);
    const auto json = Json::Parse(text ? *text : "", &places);
    return json ? *json : Json();
}

// 0 when the file does not say so itself, but has it from a template.
int LineOfField(const std::string& text, const std::string& field, const std::string& value)
{
    // The value is written as JSON so that its quotes and escapes look as they do in the file. For
    // sceneName and Shop the search wants "sceneName", then colons, spaces or line breaks, then
    // "Shop"; with four line breaks before the field the answer is 5. When the pair stands in the
    // file more than once, the first place is told.
    const std::string name = '"' + field + '"', quoted = Json(value).Write();
    for (size_t at = text.find(name); at != text.npos; at = text.find(name, at + 1))
        if (text.compare(text.find_first_not_of(": \n", at + name.size()), quoted.size(), quoted) == 0)
            return int(std::count(text.begin(), text.begin() + at, '\n')) + 1;
    return 0;
}

bool HasBrokenPlaceholder(const std::string& text)
{
    // Whole placeholders and doubled braces are taken out, and a brace that is left means a broken
    // one. "{0} of {1:d2}" leaves none, while "{0:x}" stays as it is and "{{0}" leaves a closing
    // brace. The expression is static so that it is built once and not for each text.
    static const std::regex whole(R"(\{\{|\}\}|\{\d+(:(d\d|F|N|0|MB))?\})");
    return text.find_first_of("{}") != text.npos &&
           std::regex_replace(text, whole, "").find_first_of("{}") != text.npos;
}

// Slots of a table row that hold the key of a text and not the text itself.
bool NamesText(std::string_view slot)
{
    return slot == "name" || slot == "desc" || slot == "directDesc" || slot == "successText" ||
           slot == "failText";
}

// Icons that the pages show, and what the battlefield makes by name.
constexpr AssetSlot assetSlots[] = {
    {"area", "key", "Elements/Area/", AssetKind::Template},
    {"buff", "effect", "Effects/Buff/", AssetKind::Template},
    {"skill", "effect", "Effects/Skill/", AssetKind::Template},
    {"card", "icon", "Icons/", AssetKind::Sprite},
    {"character", "icon", "Icons/Character/", AssetKind::Sprite},
    {"direct", "icon", "Icons/", AssetKind::Sprite},
    {"direct", "icon", "Icons/Skill/", AssetKind::Sprite},
    {"equip", "icon", "Icons/", AssetKind::Sprite},
    {"mapChallenge", "icon", "Icons/Map/", AssetKind::Sprite},
    {"mapEndless", "icon", "Icons/Map/", AssetKind::Sprite},
    {"mapPve", "icon", "Icons/Map/", AssetKind::Sprite},
    {"mapPvp", "icon", "Icons/Map/", AssetKind::Sprite},
    {"prop", "icon", "Icons/", AssetKind::Sprite},
    {"science", "icon", "Icons/", AssetKind::Sprite},
    {"trick", "icon", "Icons/", AssetKind::Sprite},
};

// Reads the value from the built component, so one that came from a template is seen too. A class
// without a table or without this field gives a missing value, which lets CheckObject ask any
// component for any field.
Json FieldOf(const Component& component, std::string_view name)
{
    const FieldTable* table = component.Type().fields;
    const TableField* field = table ? table->Find(name) : nullptr;
    FieldContext context;
    return field ? field->write(table->RecordIn(component), context) : Json();
}

}

NameCheck::NameCheck(const std::string& content, const std::vector<std::string>& sceneFiles,
                     Mistakes& mistakes)
    : mistakes(mistakes)
{
    // Scenes are known by file name alone: scenes/shop/Main.json is "Main", whatever folder it is
    // in.
    for (const std::string& file : sceneFiles)
        scenes.insert(std::filesystem::path(file).stem());
    // Comes before the tables and tips, which are compared with the languageTexts that this fills;
    // in another order their keys would be reported as unknown.
    CheckLanguages(content + "/tables/language/");
    CheckTables(content + "/tables/");
    CheckTips(content + "/settings/TipSettings.json");
    CheckSounds(content + "/settings/SoundSettings.json");
    CheckManifests(content + "/texts/");
    // Start.json is asked for only where the content has both a program manifest and a scenes
    // folder.
    if (Files::Exists(content + "/texts/manifest.json") && Files::IsFolder(content + "/scenes") &&
        !Files::Exists(content + "/scenes/Start.json"))
        mistakes.Add(content + "/scenes", "there is no Start.json, the scene that the game begins with");
}

void NameCheck::CheckObject(const std::string& path, const std::string& text, const SceneObject& object) const
{
    for (const auto& component : object.Components())
    {
        const auto check = [&](const std::string& field, const Names& known, const std::string& kind) {
            if (const std::string name = FieldOf(*component, field).ToText(); !name.empty())
                if (const int line = LineOfField(text, field, name))
                    CheckName(path, line, name, known, kind);
        };
        check("sceneName", scenes, "scene");
        // localText is checked only on a component that is online. With local set, the key is
        // looked up without its "language:" prefix, otherwise as it stands in the language files.
        if (FieldOf(*component, "online").ToBool())
            check("localText", FieldOf(*component, "local").ToBool() ? languageTexts : texts,
                  "key of a text");
    }
    // Children are checked with the same path and text, as their lines are looked for in the same
    // file.
    for (size_t i = 0; i < object.ChildCount(); i++)
        CheckObject(path, text, *object.Child(i));
}

void NameCheck::CheckLanguages(const std::string& folder)
{
    std::map<std::string, Names> byFile;
    for (const std::string& name : Files::List(folder))
    {
        const Names& keys = byFile[folder + name] = CheckLanguage(folder + name);
        texts.insert(keys.begin(), keys.end());
    }
    // Runs after the files have been read, because a key may come from any of them. If one
    // language has "a" and "b" and another only "a", the second is told that "b" is missing.
    for (const std::string& key : texts)
    {
        for (const auto& [path, keys] : byFile)
            if (!keys.contains(key))
                mistakes.Add(path, Format("\"{0}\" is missing; another language has it", key));
        // "language:shop" is kept as "shop". The cut is at the first colon, so a later one stays
        // part of the key.
        if (key.starts_with("language:"))
            languageTexts.insert(key.substr(key.find(':') + 1));
    }
}

NameCheck::Names NameCheck::CheckLanguage(const std::string& path) const
{
    Names keys;
    JsonPlaces places;
    const Json rows = ReadPlaced(path, places);
    for (size_t i = 0; i < rows.Count(); i++)
    {
        const Json row = rows.At(i);
        const std::string key = row.At(0).ToText();
        const auto report = [&](std::string_view fault) {
            mistakes.Add(path, Format("line {0}: \"{1}\" {2}", places.LineOf(rows, i), key, fault));
        };
        // The key is kept even if its row is faulty, so it is not reported as missing from this
        // language as well. A row gets at most one mistake, and its shape is tested before its
        // text is searched for placeholders.
        if (!keys.insert(key).second)
            report("stands here twice");
        else if (row.Count() != 2 || !row.At(1).IsText())
            report("needs a row of the key and its text");
        else if (HasBrokenPlaceholder(row.At(1).ToText()))
            report("has a broken placeholder");
    }
    return keys;
}

void NameCheck::CheckTables(const std::string& folder) const
{
    for (const std::string& file : Files::List(folder))
    {
        JsonPlaces places;
        const Json rows = ReadPlaced(folder + file, places);
        for (size_t i = 0; i < rows.Count(); i++)
        {
            // The entries of a row's levels can name texts too, so they are checked like rows of
            // their own.
            CheckTexts(folder + file, places, rows[i]);
            for (size_t k = 0; k < rows[i]["levels"].Count(); k++)
                CheckTexts(folder + file, places, rows[i]["levels"][k]);
        }
        // A table with several slots is checked for each: an icon of direct must be found under
        // Icons/ and also under Icons/Skill/.
        for (const AssetSlot& slot : assetSlots)
            if (slot.table == std::filesystem::path(file).stem().string())
                CheckAssets(folder + file, places, rows, slot);
    }
}

void NameCheck::CheckTexts(const std::string& path, const JsonPlaces& places, const Json& row) const
{
    // Rows that are no objects have no member names and are passed over. An empty text key is no
    // mistake, and the line told is that of the member.
    for (size_t i = 0; row.IsObject() && i < row.Count(); i++)
        if (const std::string name = row.At(i).ToText(); !name.empty() && NamesText(row.NameAt(i)))
            CheckName(path, places.LineOf(row, i), name, languageTexts, "key of a text");
}

void NameCheck::CheckAssets(const std::string& path, const JsonPlaces& places, const Json& rows,
                            const AssetSlot& slot) const
{
    // With the folder "Icons/Map/", ten characters are cut off and an asset is known by the rest,
    // such as "forest". The value from the table is lowered before it is compared but these names
    // are not, so they are expected in lower case already.
    Names known;
    for (const std::string& name : Resources::Under(slot.folder, slot.kind))
        known.insert(name.substr(slot.folder.size()));
    for (size_t i = 0; i < rows.Count(); i++)
        if (const std::string name = rows[i][slot.slot].ToText(); !name.empty())
            CheckName(path, places.LineOf(rows, i), Text::Lower(name), known,
                      Format("{0} in {1}", NameOf(slot.kind), slot.folder));
}

void NameCheck::CheckTips(const std::string& path) const
{
    JsonPlaces places;
    const Json tips = ReadPlaced(path, places)["tipItems"];
    // Unlike in the tables, an empty entry is looked up too.
    for (size_t i = 0; i < tips.Count(); i++)
        CheckName(path, places.LineOf(tips, i), tips.At(i).ToText(), languageTexts, "key of a text");
}

void NameCheck::CheckSounds(const std::string& path) const
{
    JsonPlaces places;
    const Json items = ReadPlaced(path, places)["SoundItems"];
    const std::vector<std::string> sounds = Resources::Under("", AssetKind::Audio);
    // No folder is cut off here, so the value must be the whole asset name of the sound; its case
    // does not matter.
    for (size_t i = 0; i < items.Count(); i++)
        CheckName(path, places.LineOf(items, i), Text::Lower(items[i]["value"].ToText()),
                  {sounds.begin(), sounds.end()}, "sound");
}

void NameCheck::CheckManifests(const std::string& folder) const
{
    JsonPlaces places;
    // Goes through the members by index because LineOf needs one. A holder without the member
    // gives no mistake; a date that can't be read is told with the reader's own error.
    const auto checkDate = [&](const std::string& file, const Json& holder, std::string_view member) {
        for (size_t i = 0; holder.IsObject() && i < holder.Count(); i++)
            if (const auto date = DatePattern::Read(holder.At(i).ToText());
                holder.NameAt(i) == member && !date)
                mistakes.Add(folder + file,
                             Format("line {0}: {1}", places.LineOf(holder, i), date.ErrorText()));
    };
    const Json program = ReadPlaced(folder + "manifest.json", places);
    checkDate("manifest.json", program, "date");
    const Json namespaces = ReadPlaced(folder + "manifest_namespace.json", places);
    // Each namespace is an object of its own, whose version must be readable as a date.
    for (size_t i = 0; i < namespaces.Count(); i++)
        checkDate("manifest_namespace.json", namespaces.At(i), "version");
}

void NameCheck::CheckName(const std::string& path, int line, const std::string& name, const Names& known,
                          const std::string& kind) const
{
    if (!known.contains(name))
        mistakes.AddName(Format("{0}: line {1}", path, line), name, "is no " + kind,
                         {known.begin(), known.end()});
}
