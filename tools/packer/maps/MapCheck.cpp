#include "tools/packer/maps/MapCheck.h"

#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "engine/base/json/JsonPlaces.h"
#include "engine/base/text/Format.h"
#include "game/match/MatchTools.h"
#include "game/rules/tables/DefineManager.h"

#include <algorithm>
#include <map>

using namespace Qel::MapData::Strategy;

namespace {

// What is wrong with the row for a map whose sites lie on these cells; empty if nothing is.
std::string FaultOf(const ChallengeMap& row, const Json& sites)
{
    if (row.InitConfigList.size() != sites.Count())
        return Format("has {0} sites", row.InitConfigList.size());
    for (size_t i = 0; i < sites.Count(); i++)
        if (const Vec2i cell = row.InitConfigList[i].Position;
            cell != Vec2i{sites[i][0].ToInt(), sites[i][1].ToInt()})
            return Format("has site {0} at {1},{2}", i, cell.x, cell.y);
    return {};
}

// What is wrong with the owners of the buildings; empty if nothing is.
std::string FaultOfOwners(const ChallengeMap& row, int32_t people)
{
    constexpr int32_t player = 1;
    const DefineManager& tables = DefineManager::single();
    std::map<int32_t, int32_t> keeps = {{player, 0}};
    for (const MapInitConfig& placed : row.InitConfigList)
    {
        if (placed.DataType != DefineType::BuildByte || placed.Identity == 0)
            continue;
        const DefineBuildTemplate& build = tables.GetBuildTemplate(placed.Template);
        const bool isKeep = tables.GetBuild(build.BuildId).Key == Qel::MatchTools::baseKind;
        keeps[placed.Identity] += isKeep;
        if (isKeep && placed.Identity == player && build.Level != 1)
            return "the player's keep must have level 1";
    }
    for (const auto& [owner, count] : keeps)
        if (count != 1)
            return Format("owner {0} must have one keep, not {1}", owner, count);
    if (people != std::ssize(keeps))
        return Format("\"people\" must be {0}, as many as own a keep", keeps.size());
    return {};
}

}

void CheckMaps(const std::string& path, Mistakes& mistakes)
{
    const std::vector<ChallengeMap>& rows = DefineManager::single().GetChallengeMapList();
    // Without the table the maps are only land.
    if (rows.empty())
        return;
    JsonPlaces places;
    const Json maps = *Json::Parse(*Files::Read(path), &places);
    for (size_t i = 0; i < maps.Count(); i++)
    {
        const int32_t id = maps[i]["id"].ToInt();
        const auto row = std::ranges::find(rows, id, &ChallengeMap::MapId);
        const std::string fault =
            row == rows.end() ? "has no row with this mapId" : FaultOf(*row, maps[i]["sites"]);
        if (!fault.empty())
            mistakes.Add(path, Format("line {0}: map {1}: the table mapChallenge {2}", places.LineOf(maps, i),
                                      id, fault));
    }
    for (const ChallengeMap& row : rows)
        if (!Resources::Find(Format("Maps/{0}-b", row.MapId), AssetKind::Text))
            mistakes.Add(path, Format("there is no map {0}, which the table mapChallenge names", row.MapId));
}

void CheckMapTable(const std::string& path, Mistakes& mistakes)
{
    const std::vector<ChallengeMap>& rows = DefineManager::single().GetChallengeMapList();
    if (rows.empty())
        return;
    JsonPlaces places;
    const Json authored = *Json::Parse(*Files::Read(path), &places);
    for (size_t i = 0; i < rows.size(); i++)
        if (const std::string fault = FaultOfOwners(rows[i], authored[i]["people"].ToInt()); !fault.empty())
            mistakes.Add(path, Format("line {0}: {1}", places.LineOf(authored, i), fault));
}
