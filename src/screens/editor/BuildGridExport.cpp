#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "framework/core/LogTools.h"
#include "game/rules/orders/MapWrap.h"
#include "game/terrain/areas/Hotmap.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/blocks/BuildItem.h"
#include "game/terrain/looks/HexShape.h"
#include "screens/editor/BuildGridTerrain.h"

#include <unordered_set>

namespace Qel {

namespace {

using PieceNumbers = std::unordered_map<std::string, int32_t>;

PieceNumbers NumberPieces(const std::vector<Ref<Template>>& list)
{
    PieceNumbers numbers;
    for (int32_t number = 0; const Ref<Template>& piece : list)
    {
        if (piece && !numbers.emplace(piece->Root().Name(), number).second)
            throw DataError(Format("the piece \"{0}\" is listed twice", piece->Root().Name()));
        number++;
    }
    return numbers;
}

MapFile::Entry PieceEntry(Vec2i cell, const PieceNumbers& numbers, const std::string& name, float yaw)
{
    const auto found = numbers.find(name);
    if (found == numbers.end())
        throw DataError(Format("the piece \"{0}\" at {1} is not listed", name, cell));
    // A turn of 60 degrees may read back as 59.99999.
    return {cell.x, cell.y, found->second, int32_t(yaw + 0.01f) % 360};
}

void AddItemToUpload(MapData::Strategy::MapWrap& map, const BuildItem& item, Vec2i cell)
{
    LogTools::Error("block item {0} {1} {2} ", item.type, item.key, cell);
    if (item.type == "Unit")
        map.AddUnit(item.key, cell);
    else if (item.type == "Build")
        map.AddBuild(item.key, cell);
    else if (item.type == "Area")
        map.AddArea(item.key, cell);
    else
        return;
    map.Builder().SelectPosition(Format("{0}-{1}-{2}", item.type, item.key, cell), cell);
}

Task<> SendMapTemplate(int32_t mapId, MapData::MapBuilder map)
{
    const std::optional<int32_t> answer = co_await MapData::MapBuilder::UpdateMap(
        "", mapId, map.PathData(), map.InitData(), map.SelectPosition());
    if (answer)
        Log::Info("The map {0} was uploaded: {1}", mapId, *answer);
    else
        Log::Error("The map {0} was not uploaded", mapId);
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
        const Numbers pieces = NumberPieces(data->bList), items = NumberPieces(data->iList);
        if (local)
            WriteFiles(CollectFiles(pieces, items));
    }
    catch (const DataError& error)
    {
        Log::Error("The map {0} was not exported: {1}", mapId, error.what());
        return false;
    }
    if (online)
        Upload();
    return true;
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
    return item && item->type == "Build";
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

MapFile::CellLists BuildGridTerrain::FindPath(Vec2i start) const
{
    MapFile::CellLists ways = {{start}};
    std::unordered_set<Vec2i> claimed;
    const auto goOn = [&](size_t number) {
        const Vec2i end = ways[number].back();
        const size_t length = ways[number].size();
        if (end != start && IsSite(end))
            return;
        for (const Vec2i cell : HexCube::DistanceRing(end, 1))
        {
            const bool leadsBack = length > 1 && cell == ways[number][length - 2];
            if (leadsBack || !IsRoad(cell) || !claimed.insert(cell).second)
                continue;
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
    for (const Vec2i site : sites)
        partition.Append(site);
    partition.Run();
    files.SetAreas(partition, [this](Vec2i cell) { return IsRoad(cell); });
}

void BuildGridTerrain::WriteFiles(const MapFiles& files) const
{
    std::vector<Files::Part> parts;
    for (MapFiles::File& file : files.Write())
        parts.push_back({Folders::Data() + Format(path, mapId, file.suffix), std::move(file.bytes)});
    if (const Result<void> written = Files::WriteSet(parts); !written)
        throw DataError(written.ErrorText());
    Log::Info("The map {0} was written to {1}", mapId, Folders::Data() + Format(path, mapId, "*"));
}

void BuildGridTerrain::Upload() const
{
    constexpr uint8_t emptyNode = 1, roadNode = 7;
    const Vec2i size = GridSize();
    LogTools::Error("{0}", size - Vec2i{2, 2});
    auto map = MapData::Strategy::MapWrap::Get();
    map.Builder()
        .Size(size.x, size.y)
        .Center({-((size.x - 1) / 2), -((size.y - 1) / 2)})
        .Block(blockX, blockY);

    std::vector<MapData::DataNode> nodes;
    ForEach([&](Vec2i cell, const BuildBlock& block) {
        if (const bool isRoad = block.key == "Road"; isRoad || block.freeLand || block.key == "Center")
        {
            LogTools::Error(isRoad ? "cover road {0}" : "cover empty {0}", cell);
            nodes.emplace_back(MapData::PositionInt::FromVector(cell), isRoad ? roadNode : emptyNode);
        }
        if (const BuildItem* item = block.GetItem())
            AddItemToUpload(map, *item, cell);
    });
    SendMapTemplate(mapId, map.Builder().SetDataNode(std::move(nodes))).Detach();
}

}
