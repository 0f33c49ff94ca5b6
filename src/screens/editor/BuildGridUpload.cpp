/*
 * Turns the edited terrain into a map for the map service and sends it. MakeTemplate walks over
 * the blocks and gathers size, nodes and items, and Upload sends the result and waits for the
 * answer. Only a success makes the content count as exported, which is what HasNews compares.
 */
#include "engine/base/Log.h"
#include "framework/core/LogTools.h"
#include "game/rules/orders/MapWrap.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/blocks/BuildItem.h"
#include "screens/editor/BuildGridTerrain.h"

namespace Qel {

namespace {

void AddItem(MapData::Strategy::MapWrap& map, const BuildItem& item, Vec2i cell)
{
    LogTools::NotAnError("block item {0} {1} {2} ", item.type, item.key, cell);
    // Items of other types are left out altogether, so they get no entry in SelectPosition either.
    if (item.type == "Unit")
        map.AddUnit(item.key, cell);
    else if (item.IsSite())
        map.AddBuild(item.key, cell);
    else if (item.type == "Area")
        map.AddArea(item.key, cell);
    else
        return;
    map.Builder().SelectPosition(Format("{0}-{1}-{2}", item.type, item.key, cell), cell);
}

MapData::MapBuilder MakeTemplate(const BuildGridTerrain& terrain)
{
    constexpr uint8_t emptyNode = 1, roadNode = 7;
    const Vec2i size = terrain.GridSize();
    LogTools::NotAnError("{0}", size - Vec2i{2, 2});
    auto map = MapData::Strategy::MapWrap::Get();
    // The centre is half of the size less one, rounded towards zero and negated: 10 gives -4, and
    // 11 gives -5.
    map.Builder()
        .Size(size.x, size.y)
        .Center({-((size.x - 1) / 2), -((size.y - 1) / 2)})
        .Block(terrain.blockX, terrain.blockY);

    std::vector<MapData::DataNode> nodes;
    terrain.ForEach([&](Vec2i cell, const BuildBlock& block) {
        // A road that is also free land counts as a road. A block that is none of the three gets
        // no node, but its item is still added below.
        if (const bool isRoad = block.key == "Road"; isRoad || block.freeLand || block.key == "Center")
        {
            LogTools::NotAnError(isRoad ? "cover road {0}" : "cover empty {0}", cell);
            nodes.emplace_back(MapData::PositionInt::FromVector(cell), isRoad ? roadNode : emptyNode);
        }
        if (const BuildItem* item = block.GetItem())
            AddItem(map, *item, cell);
    });
    return map.Builder().SetDataNode(std::move(nodes));
}

}

Task<Result<int32_t>> BuildGridTerrain::Upload()
{
    // Taken before the wait, in the same state as the map that is sent. An edit made while the
    // request runs then still differs from `exported` and counts as news.
    const std::string content = Content();
    const MapData::MapBuilder map = MakeTemplate(*this);
    Result<int32_t> answer = co_await MapData::MapBuilder::UpdateMap("", mapId, map.PathData(),
                                                                     map.InitData(), map.SelectPosition());
    if (answer)
    {
        exported = content;
        Log::Info("The map {0} was uploaded: {1}", mapId, *answer);
    }
    else
        Log::Error("The map {0} was not uploaded: {1}", mapId, answer.ErrorText());
    co_return answer;
}

}
