/*
 * Builds the parts of a mirrored folder tree. Plain files keep their bytes and their path below
 * the root, while a folder ending in Bundle/Android/ becomes one pack for each bundle and a
 * manifest that says which bundle needs which. Because the full names hold a hash of the packed
 * bytes, the bundles are packed first and the manifest is written last.
 */
#include "engine/base/codecs/Hash128.h"
#include "engine/base/json/Json.h"
#include "engine/base/text/Text.h"
#include "tools/packer/Packer.h"

#include <algorithm>

namespace {

constexpr std::string_view needsFile = "needs.json";

struct BundleName
{
    // The folder's name, which is also how needs.json refers to the bundle.
    std::string key;
    std::string full; // with the hash of its content, so that a changed bundle is loaded anew
};

// The other bundles that a bundle says it needs, by their full names.
Json ReadNeeds(const std::string& path, const std::vector<BundleName>& bundles, Mistakes& mistakes)
{
    // Keeps the order of bundles, as the place of a key found here is used as the index of its
    // bundle.
    std::vector<std::string_view> valid;
    for (const BundleName& bundle : bundles)
        valid.push_back(bundle.key);
    Json needs = Json::Array();
    const auto text = Files::Read(path);
    // A needs file that can't be read counts as an empty list, so a bundle without needs can leave
    // it out.
    const auto keys = Json::Parse(text ? *text : "[]");
    if (!keys || !keys->IsArray())
        mistakes.Add(path, keys ? "must be a list of bundles" : keys.ErrorText());
    for (size_t i = 0; keys && i < keys->Count(); i++)
    {
        const std::string key = keys->At(i).ToText();
        const auto found = std::ranges::find(valid, key);
        if (found != valid.end())
            needs.Append(bundles[found - valid.begin()].full);
        else
            mistakes.AddName(path, key, "is no bundle", valid);
    }
    return needs;
}

class Mirror
{
public:
    explicit Mirror(Mistakes& mistakes) : mistakes(mistakes) {}

    void Walk(const std::string& folder, const std::string& below)
    {
        // Asked before the folder is listed, so what lies in it is packed and not also copied as
        // plain files. The path in below ends with a slash, which the comparison relies on.
        if (below.ends_with("Bundle/Android/"))
            return PackBundles(folder, below);
        for (const std::string& name : Files::List(folder))
        {
            const std::string path = folder + "/" + name;
            if (Files::IsFolder(path))
                Walk(path, below + name + "/");
            else if (auto bytes = Files::Read(path))
                parts.push_back({below + name, *std::move(bytes)});
            else
                mistakes.Add(path, bytes.ErrorText());
        }
    }

    std::vector<Files::Part> parts;

private:
    void PackBundles(const std::string& folder, const std::string& below)
    {
        std::vector<BundleName> bundles;
        for (const std::string& key : Files::List(folder))
        {
            // Neither mistake ends this turn; packing goes on, so later mistakes are told in the
            // same run.
            if (!Files::IsFolder(folder + "/" + key))
                mistakes.Add(folder + "/" + key, "a bundle must be a folder");
            else if (key.find('.') != key.npos)
                mistakes.Add(folder + "/" + key, "the name of a bundle must have no dot");
            // Naming needs.json here keeps it from being reported as an unknown kind; ReadNeeds
            // reads it later.
            std::vector<PackEntry> entries = PackKinds(folder + "/" + key, {needsFile}, mistakes);
            const auto isScene = [](const PackEntry& entry) { return entry.kind == AssetKind::Scene; };
            // Two scenes and a sprite are a mistake; scenes alone, or a bundle without scenes,
            // pass.
            if (std::ranges::any_of(entries, isScene) && !std::ranges::all_of(entries, isScene))
                mistakes.Add(folder + "/" + key, "a bundle with scenes must hold nothing else");
            // The names must be final before the pack is written and hashed. An entry "Main" of
            // the bundle "UI" becomes "assets/resources/bundle/ui/Main": only the key is lowered.
            for (PackEntry& entry : entries)
                entry.name = "assets/resources/bundle/" + Text::Lower(key) + "/" + entry.name;
            std::string bytes = Pack::Write(std::move(entries));
            bundles.push_back({key, key + "_" + Hash128::Of(bytes).ToText()});
            parts.push_back({below + bundles.back().full, std::move(bytes)});
        }
        // Needs a second loop, because a bundle may need one that is listed after it and whose
        // full name is not known until that one is packed.
        Json manifest = Json::Object();
        for (const BundleName& bundle : bundles)
            manifest.Set(bundle.full, ReadNeeds(folder + "/" + bundle.key + "/" + std::string(needsFile),
                                                bundles, mistakes));
        parts.push_back({below + "Android",
                         Pack::Write({{"assetbundlemanifest", AssetKind::Manifest, manifest.Write()}})});
    }

    Mistakes& mistakes;
};

}

std::vector<Files::Part> MirrorFolder(const std::string& folder, Mistakes& mistakes)
{
    Mirror mirror(mistakes);
    mirror.Walk(folder, "");
    // A member of a local object is not moved by itself on return, so without the move the packed
    // bytes would be copied.
    return std::move(mirror.parts);
}
