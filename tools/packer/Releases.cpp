/*
 * Adds to the server's files the JSON files that tell which program and which bundles are on
 * offer. AddReleases first handles the program's manifest, then each folder that holds a bundle
 * manifest. Sizes are summed from the files already in the list, and versions are times carried on
 * from the last run's folder.
 */
#include "engine/base/Clock.h"
#include "engine/base/codecs/Hash128.h"
#include "engine/base/json/Json.h"
#include "engine/base/text/DatePattern.h"
#include "tools/packer/Packer.h"

#include <algorithm>

namespace {

// Cut off a manifest's path, this leaves the folder: "namespace/main/Bundle/Android/Android" gives
// "namespace/main", described by "namespace/main.json".
constexpr std::string_view manifestName = "/Bundle/Android/Android";

class Releases
{
public:
    Releases(std::vector<Files::Part>& server, const std::string& lastServer)
        : server(server), lastServer(lastServer)
    {
    }

    void AddProgram(const std::string& authored)
    {
        const auto text = Files::Read(authored);
        const Json manifest = Json::ParseOrMissing(text ? *text : "");
        if (!manifest.IsObject())
            return;
        const std::string package = manifest["android"].ToText();
        int64_t size = 0;
        // The slash makes whole names match, so "game.apk" is not taken for "mygame.apk". Without
        // a match the size is 0.
        for (const Files::Part& part : server)
            if (package.ends_with("/" + part.path))
                size = int64_t(part.bytes.size());
        manifest.Set("androidSize", size);
        Add("manifest.json", manifest);
    }

    void AddNamespaces()
    {
        // Goes by index because AddNamespace may append to the same vector, which would break
        // iterators.
        for (size_t i = 0; i < server.size(); i++)
            if (server[i].path.ends_with(manifestName))
                AddNamespace(server[i]);
    }

private:
    void AddNamespace(const Files::Part& manifest)
    {
        const std::string place = manifest.path.substr(0, manifest.path.size() - manifestName.size());
        int64_t size = 0;
        for (const Files::Part& part : server)
            if (part.path.starts_with(place + "/"))
                size += int64_t(part.bytes.size());
        // The manifest must be a readable pack with at least one entry. It refers into server, so
        // it may not be used once Add has run.
        const auto list = *Pack::FromBytes(manifest.bytes, manifest.path);
        Add(place + ".json", Json::Object({{"version", Version(place, manifest)},
                                           {"url", place},
                                           {"androidSize", size},
                                           {"listHash", Hash128::Of(list->Items().front().bytes).ToText()}}));
    }

    // The time at which this content was first packed.
    std::string Version(const std::string& place, const Files::Part& manifest) const
    {
        const auto lastManifest = Files::Read(lastServer + "/" + manifest.path);
        const auto lastOffer = Files::Read(lastServer + "/" + place + ".json");
        const std::string last = Json::ParseOrMissing(lastOffer ? *lastOffer : "")["version"].ToText();
        const auto lastTime = DatePattern::Read(last);
        if (!lastTime)
            return DatePattern::Write(Clock::UnixSeconds());
        if (lastManifest && *lastManifest == manifest.bytes)
            return last;
        // Changed content always gets a later version, even if the clock stands at or behind the
        // last one.
        return DatePattern::Write(std::max(Clock::UnixSeconds(), *lastTime + 1));
    }

    // An authored one stands.
    void Add(const std::string& path, const Json& file)
    {
        if (std::ranges::find(server, path, &Files::Part::path) == server.end())
            server.push_back({path, file.Write()});
    }

    std::vector<Files::Part>& server;
    const std::string& lastServer;
};

}

void AddReleases(std::vector<Files::Part>& server, const std::string& content, const std::string& lastServer)
{
    Releases releases(server, lastServer);
    releases.AddProgram(content + "/texts/manifest.json");
    releases.AddNamespaces();
}
