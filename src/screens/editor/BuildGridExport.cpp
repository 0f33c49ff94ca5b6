/*
 * Turns the edited hex map into a set of files. Save numbers the listed pieces, CollectFiles
 * writes blocks and items as those numbers with an angle, follows the roads from each site and
 * divides the cells among the sites, and WriteFiles stores the outcome. Everything is collected
 * before anything is written, and a problem travels as a DataError up to Save, which logs it and
 * returns false.
 */
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/text/DatePattern.h"
#include "game/terrain/areas/BuildArea.h"
#include "game/terrain/areas/Hotmap.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/blocks/BuildCover.h"
#include "game/terrain/blocks/BuildItem.h"
#include "game/terrain/looks/HexShape.h"
#include "screens/editor/BuildGridTerrain.h"

#include <algorithm>
#include <unordered_set>

namespace Qel {

namespace {

using PieceNumbers = std::unordered_map<std::string, int32_t>;

PieceNumbers NumberPieces(const std::vector<Ref<Template>>& list)
{
    PieceNumbers numbers;
    // An empty entry still uses up a number, so that the numbers match positions in the list: A,
    // nothing, B gives A 0 and B 2.
    for (int32_t number = 0; const Ref<Template>& piece : list)
    {
        if (piece && !numbers.emplace(piece->Root().Name(), number).second)
            throw DataError(Format("the piece \"{0}\" is listed twice", piece->Root().Name()));
        number++;
    }
    return numbers;
}

// The cast drops the fraction, hence the small addition. It also lifts 359.995 to 360, which the
// remainder turns into 0.
MapFile::Entry PieceEntry(Vec2i cell, const PieceNumbers& numbers, const std::string& name, float yaw)
{
    const auto found = numbers.find(name);
    if (found == numbers.end())
        throw DataError(Format("the piece \"{0}\" at {1} is not listed", name, cell));
    // A turn of 60 degrees may read back as 59.99999.
    return {cell.x, cell.y, found->second, int32_t(yaw + 0.01f) % 360};
}

}

bool BuildGridTerrain::Save()
{
    Init();
    EndDrag();
    ClearErr();
    try
    {
        if (!data)
            throw DataError("it has no lists of pieces");
        if (IsEmpty())
            throw DataError("it is empty");
        const Numbers pieces = NumberPieces(data->bList), items = NumberPieces(data->iList);
        // Without local nothing is written and the result is still true, but the checks above have
        // run.
        if (local)
            WriteFiles(CollectFiles(pieces, items));
    }
    catch (const DataError& error)
    {
        Log::Error("The map {0} was not exported: {1}", mapId, error.what());
        return false;
    }
    return true;
}

bool BuildGridTerrain::IsEmpty() const
{
    // Covers do not count, so a map with nothing but covers is empty here, although Content lists
    // them. So is a map without blocks.
    return std::ranges::all_of(
        blockList, [](const Ref<BuildBlock>& block) { return block->empty && !block->GetItem(); });
}

std::string BuildGridTerrain::Content() const
{
    std::string all;
    ForEach([&](Vec2i cell, const BuildBlock& block) {
        const BuildItem* item = block.GetItem();
        const BuildCover* cover = block.GetCover();
        if (!block.empty || item || cover)
            all += Format("{0}{1}{2}{3}{4}{5}", cell, block.key, block.GetTerrain() == this,
                          cover ? cover->key : "", item ? item->key : "", item ? item->GetAngle() : 0);
    });
    for (const Ref<BuildArea>& area : areaList)
        for (const BuildArea::AreaEdge& point : area->list)
            all += Format("{0}", point.p);
    return all;
}

const BuildBlock* BuildGridTerrain::OwnBlock(Vec2i cell) const
{
    const BuildBlock* block = GetBlock(cell);
    return block && block->GetTerrain() == this ? block : nullptr;
}

bool BuildGridTerrain::IsRoad(Vec2i cell) const
{
    const BuildBlock* block = OwnBlock(cell);
    return block && block->key == "Road";
}

bool BuildGridTerrain::IsSite(Vec2i cell) const
{
    const BuildItem* item = GetItem(cell);
    return item && item->IsSite();
}

MapFiles BuildGridTerrain::CollectFiles(const Numbers& pieces, const Numbers& items)
{
    MapFiles files;
    std::vector<Vec2i> sites;
    for (const Ref<BuildBlock>& block : blockList)
    {
        const Vec2i cell = block->offset();
        if (!block->empty)
            files.b.push_back(PieceEntry(cell, pieces, block->GetName(), block->GetAngle()));
        // A site is kept out of the items and goes to files.d instead; its block has already been
        // written like the others.
        if (IsSite(cell))
            sites.push_back(cell);
        else if (const BuildItem* item = block->GetItem())
            files.i.push_back(PieceEntry(cell, items, item->GetName(), item->GetAngle()));
    }
    for (const Vec2i site : sites)
    {
        files.d.push_back({site.x, site.y});
        for (const std::vector<Vec2i>& way : FindPath(site))
            files.r.push_back(MapFile::FromCells(way));
    }
    DivideAreas(sites, files);
    return files;
}

// Walks the roads outward from the start, each open way by one cell per round, so a cell is
// claimed by a shortest way to it. A way stops at another site or when no unclaimed road cell is
// beside it; dead ends are kept as well. The search is over after a round that claims nothing.
MapFile::CellLists BuildGridTerrain::FindPath(Vec2i start) const
{
    MapFile::CellLists ways = {{start}};
    std::unordered_set<Vec2i> claimed;
    const auto goOn = [&](size_t number) {
        // A copy, and the ways are reached by number, because push_back below may move them in
        // memory.
        const Vec2i end = ways[number].back();
        const size_t length = ways[number].size();
        if (end != start && IsSite(end))
            return;
        for (const Vec2i cell : HexCube::DistanceRing(end, 1))
        {
            const bool leadsBack = length > 1 && cell == ways[number][length - 2];
            if (leadsBack || !IsRoad(cell) || !claimed.insert(cell).second)
                continue;
            // The first free neighbour lengthens the way itself, and each further one gets a copy
            // with the last cell exchanged: S, A with B and C ahead becomes S, A, B and S, A, C.
            if (ways[number].size() == length)
                ways[number].push_back(cell);
            else
            {
                std::vector<Vec2i> branch = ways[number];
                branch.back() = cell;
                ways.push_back(std::move(branch));
            }
        }
    };
    size_t before = 0;
    do
    {
        before = claimed.size();
        // The count is taken before the round, so a new branch waits for the next one and does not
        // get a second cell early.
        for (size_t number = 0, count = ways.size(); number < count; number++)
            goOn(number);
    }
    while (claimed.size() > before);
    // A cell is claimed once, so no two end on the same one.
    std::erase_if(ways, [start](const std::vector<Vec2i>& way) { return way.back() == start; });
    return ways;
}

void BuildGridTerrain::DivideAreas(std::span<const Vec2i> sites, MapFiles& files)
{
    Framework::Scripts::MapData::Hotmap partition({}, GridSize());
    partition.makeCb = [this](Vec2i cell) {
        if (errObj && errBody)
            Instantiate(errObj->Root(), HexShape::Centre(cell), {}, errBody.Get());
    };
    partition.BindCan([this](Vec2i cell) { return OwnBlock(cell) != nullptr; });
    // The sites go in in the same order as they stand in files.d.
    for (const Vec2i site : sites)
        partition.Append(site);
    partition.Run();
    files.SetAreas(partition, [this](Vec2i cell) { return IsRoad(cell); });
}

std::string BuildGridTerrain::PathOf(const std::string& name, std::string_view suffix) const
{
    // The member path is the pattern for name and suffix. Its leading slash is cut off below so
    // that a relative path is tested.
    const std::string place = Format(path, name, suffix);
    // The scene may be a downloaded one.
    if (!place.starts_with("/maps/") || !Files::StaysInside(std::string_view(place).substr(1)))
        throw DataError(Format("\"{0}\" is not below \"/maps/\" in the data folder", place));
    return Folders::Data() + place;
}

void BuildGridTerrain::WriteFiles(const MapFiles& files)
{
    const std::string name = std::to_string(mapId);
    std::string earlierName;
    std::vector<Files::Part> parts;
    for (MapFiles::File& file : files.Write())
    {
        const std::string place = PathOf(name, file.suffix);
        // The map of an earlier start cannot be opened and exported again, so it is kept.
        if (!hasWritten && Files::Exists(place))
        {
            const int64_t written = Files::ChangedAt(place);
            // Named once, after the first file found, so the copies stay together under one name
            // even if their times of change differ.
            if (earlierName.empty())
                earlierName =
                    name + DatePattern::Write(written + Clock::LocalOffset(written), "-yyyy-MM-dd-HHmmss");
            // Read before WriteSet runs, so a file that cannot be read stops the export while the
            // old map is still untouched.
            const auto earlier = Files::Read(place);
            if (!earlier)
                throw DataError(earlier.ErrorText());
            parts.push_back({PathOf(earlierName, file.suffix), *earlier});
        }
        parts.push_back({place, std::move(file.bytes)});
    }
    if (const Result<void> written = Files::WriteSet(parts); !written)
        throw DataError(written.ErrorText());
    // Set only after success: if the first export fails, the next one copies the earlier map
    // again.
    hasWritten = true;
    exported = Content();
    Log::Info("The map {0} was written to {1}", mapId, PathOf(name, "*"));
}

}
