/*
 * Turns a JSON object into manifest entries, one for each member; text that doesn't parse or is no
 * object gives an error.
 */
#include "engine/tree/assets/BundleManifest.h"

#include "engine/base/json/Json.h"

Result<std::unique_ptr<Asset>> BundleManifest::Read(std::string_view, std::string_view text)
{
    const auto file = Json::Parse(text);
    if (!file)
        return Error{file.ErrorText()};
    if (!file->IsObject())
        return Error{"a bundle manifest must be an object"};
    auto manifest = std::make_unique<BundleManifest>();
    for (size_t i = 0; i < file->Count(); i++)
    {
        Entry& entry = manifest->bundles.emplace_back();
        entry.fullName = file->NameAt(i);
        const Json needs = file->At(i);
        // {"a_1": ["b_2"], "c_3": []} gives a_1 with the need b_2, and c_3 with none.
        for (size_t j = 0; j < needs.Count(); j++)
            entry.needs.push_back(needs.At(j).ToText());
    }
    return std::unique_ptr<Asset>(std::move(manifest));
}
