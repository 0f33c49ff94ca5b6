/*
 * Reads packaged manifests from JSON text and keeps copies in the data folder in binary form.
 * Reading gives an empty object or a missing value when it fails, and writing only logs its error,
 * so callers get no failure to handle.
 */
#include "framework/shell/content/ContentFiles.h"

#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "framework/core/LogTools.h"

#include <tuple>

namespace Qel::ContentFiles {

Json LoadManifest(std::string_view fileName)
{
    // "map.json" is looked up as "map"; a name without a dot stays whole, since rfind gives npos.
    const std::string_view name = fileName.substr(0, fileName.rfind('.'));
    const auto text = Resources::Find(name, AssetKind::Text);
    if (!text)
        LogTools::Error("Manifest not exist:{0}", name);
    const Json manifest = Json::ParseOrMissing(text.value_or(""));
    return manifest.IsObject() ? manifest : Json::Object();
}

Json ReadKept(std::string_view fileName)
{
    const auto bytes = Files::Read(Join(Folders::Data(), fileName));
    const auto kept = JsonBinary::Read(bytes ? *bytes : "");
    return kept ? *kept : Json();
}

void Keep(std::string_view fileName, const Json& manifest)
{
    const auto written =
        Files::Write(Join(Folders::Data(), fileName), JsonBinary::Write(manifest), Files::Durable::Yes);
    if (!written)
        Log::Error(written.ErrorText());
}

void Forget(std::string_view fileName)
{
    std::ignore = Files::Delete(Join(Folders::Data(), fileName));
}

std::string Join(std::string_view first, std::string_view second)
{
    // An empty second part adds a slash at the end: "a" and "" give "a/", which
    // NamespaceInfo::WriteTo relies on.
    const bool hasOne = first.ends_with('/') || second.starts_with('/');
    return std::string(first) + (hasOne ? "" : "/") + std::string(second);
}

}
