/*
 * Checks the authored maps and the table mapChallenge against each other. CheckMaps compares sites
 * and roads and looks for the packed maps; CheckMapTable checks who owns the keeps. Both need the
 * tables loaded into DefineManager beforehand, and a path whose file reads and parses. Without
 * rows they do nothing.
 */
#include "tools/packer/maps/MapCheck.h"

#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "engine/base/json/JsonPlaces.h"
#include "engine/base/text/Format.h"
#include "game/match/MatchTools.h"
#include "game/rules/tables/DefineManager.h"

#include <algorithm>
#include <map>
#include <set>

using namespace Qel::MapData::Strategy;

namespace {

// The Identity of what the player owns; 0 marks a building without an owner.
constexpr int32_t player = 1;

// The template is looked up after the type test, because Template is read here as that of a
// building.
bool IsKeep(const MapInitConfig& placed)
{
    const DefineManager& tables = DefineManager::single();
    return placed.DataType == DefineType::BuildByte && placed.Identity != 0 &&
           tables.GetBuild(tables.GetBuildTemplate(placed.Template).BuildId).Key == Qel::MatchTools::baseKind;
}

// The sites that squads can march to from this one.
std::set<int32_t> ReachedFrom(int32_t site, const Json& roads)
{
    std::set<int32_t> reached = {site};
    // Passes repeat until one adds nothing, as roads come in any order and lead both ways. From
    // site 0 with roads 1-2 and 0-1, the first pass adds 1, the second adds 2 and the third ends
    // it.
    for (size_t before = 0; before < reached.size();)
    {
        before = reached.size();
        for (size_t i = 0; i < roads.Count(); i++)
            for (const auto& [from, to] : {std::pair(0, 1), {1, 0}})
                if (reached.contains(roads[i][size_t(from)].ToInt()))
                    reached.insert(roads[i][size_t(to)].ToInt());
    }
    return reached;
}

// What is wrong with the row for this map; empty if nothing is.
std::string FaultOf(const ChallengeMap& row, const Json& map)
{
    const Json sites = map["sites"];
    // Must come first: the loop below uses one index for both lists.
    if (row.InitConfigList.size() != sites.Count())
        return Format("has {0} sites", row.InitConfigList.size());
    for (size_t i = 0; i < sites.Count(); i++)
        if (const Vec2i cell = row.InitConfigList[i].Position;
            cell != Vec2i{sites[i][0].ToInt(), sites[i][1].ToInt()})
            return Format("has site {0} at {1},{2}", i, cell.x, cell.y);
    const auto& placed = row.InitConfigList;
    const auto own = std::ranges::find_if(
        placed, [](const MapInitConfig& one) { return IsKeep(one) && one.Identity == player; });
    // Without a keep of the player this index lies past the last site, and the loop below reports
    // nothing. FaultOfOwners tells that mistake.
    const std::set<int32_t> reached = ReachedFrom(int32_t(own - placed.begin()), map["roads"]);
    for (size_t i = 0; i < placed.size(); i++)
        if (own != placed.end() && IsKeep(placed[i]) && !reached.contains(int32_t(i)))
            return Format("has a keep on site {0}, which no road joins with the player's", i);
    return {};
}

// What is wrong with the owners of the buildings; empty if nothing is.
std::string FaultOfOwners(const ChallengeMap& row, int32_t people)
{
    // The player is entered with 0 from the start, so owning nothing at all still counts as
    // lacking a keep.
    std::map<int32_t, int32_t> keeps = {{player, 0}};
    for (const MapInitConfig& placed : row.InitConfigList)
    {
        if (placed.DataType != DefineType::BuildByte || placed.Identity == 0)
            continue;
        // Adds 0 for other buildings, which still enters their owner and so reveals one without a
        // keep.
        keeps[placed.Identity] += IsKeep(placed);
        if (IsKeep(placed) && placed.Identity == player &&
            DefineManager::single().GetBuildTemplate(placed.Template).Level != 1)
            return "the player's keep must have level 1";
    }
    for (const auto& [owner, count] : keeps)
        if (count != 1)
            return Format("owner {0} must have one keep, not {1}", owner, count);
    // By now each owner has exactly one keep, so the number of owners is also the number of keeps.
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
        const std::string fault = row == rows.end() ? "has no row with this mapId" : FaultOf(*row, maps[i]);
        if (!fault.empty())
            mistakes.Add(path, Format("line {0}: map {1}: the table mapChallenge {2}", places.LineOf(maps, i),
                                      id, fault));
    }
    // The other direction: a row whose map was not packed. It searches the loaded resources, not
    // this one file.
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
    // Row i is compared with item i of the file, so the loaded list must keep the file's order and
    // length.
    for (size_t i = 0; i < rows.size(); i++)
        if (const std::string fault = FaultOfOwners(rows[i], authored[i]["people"].ToInt()); !fault.empty())
            mistakes.Add(path, Format("line {0}: {1}", places.LineOf(authored, i), fault));
}
