#include "tools/packer/maps/MapCheck.h"

#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "engine/base/json/JsonPlaces.h"
#include "engine/base/text/Format.h"
#include "game/rules/tables/DefineManager.h"
#include "tools/packer/maps/CampaignMap.h"

using namespace Qel::MapData::Strategy;

namespace {

std::string SiteText(const CampaignMap::Site& site)
{
    return Format("[{0}, {1}, {2}, {3}, {4}, {5}]", site.cell.x, site.cell.y, site.kind, site.level,
                  site.troops, site.owner);
}

// Throws DataError with the first difference.
void CompareWithTables(const Json& json, const DefineManager& tables)
{
    const CampaignMap map(json);
    const ChallengeMap& row = tables.GetChallengeMap(map.id);
    if (row.Ai != json["brain"].ToInt() || row.TimeOut != json["timeOut"].ToInt())
        throw DataError("the table mapChallenge has another brain or time limit");
    if (row.InitConfigList.size() != map.sites.size())
        throw DataError(Format("the table mapChallenge has {0} sites", row.InitConfigList.size()));
    for (size_t i = 0; i < map.sites.size(); i++)
    {
        const MapInitConfig& placed = row.InitConfigList[i];
        const DefineBuildTemplate& build = tables.GetBuildTemplate(placed.Template);
        const CampaignMap::Site site = {placed.Position, tables.GetBuild(build.BuildId).Key, build.Level,
                                        build.Health, placed.Identity};
        if (SiteText(site) != SiteText(map.sites[i]))
            throw DataError(Format("site {0} is {1} in the tables", i, SiteText(site)));
        const Json opponent = json["opponents"][site.owner - 2];
        if (site.kind == "base" && site.owner > 1 &&
            (opponent[0].ToInt() != build.CharacterId || opponent[1].ToInt() != build.CharacterLevel))
            throw DataError(Format("owner {0} has another character in the table buildTemplate", site.owner));
    }
}

}

void CheckMaps(const std::string& path, Mistakes& mistakes)
{
    DefineManager tables;
    for (const std::string_view name : {"build", "buildTemplate", "mapChallenge"})
    {
        // Without them the maps are only land.
        const auto bytes = Resources::Find(name, AssetKind::Text);
        if (!bytes)
            return;
        tables.LoadResource(name == "mapChallenge" ? "challengeMap" : name, *bytes);
    }
    JsonPlaces places;
    const Json maps = *Json::Parse(*Files::Read(path), &places);
    for (size_t i = 0; i < maps.Count(); i++)
        try
        {
            CompareWithTables(maps[i], tables);
        }
        catch (const DataError& error)
        {
            mistakes.Add(path, Format("line {0}: map {1}: {2}", places.LineOf(maps, i), maps[i]["id"].ToInt(),
                                      error.what()));
        }
}
