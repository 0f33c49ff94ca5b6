/*
 * Builds a map in one go: it reads the files, hands the areas to AreaService, places a copy of a
 * template for each piece, has BattleLand merge the copies and add roads and water, and gives the
 * road cells to BigGameService. Reading comes before placing, so that a bad file is found while
 * the scene is still untouched. The status set at the end starts the frame steps of OnUpdate.
 */
#include "game/battlefield/ground/GridTerrain.h"

#include "engine/tree/assets/TextAsset.h"
#include "engine/tree/templates/ObjectCopy.h"
#include "framework/core/LogTools.h"
#include "game/battlefield/ground/AreaService.h"
#include "game/battlefield/ground/BattleLand.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/terrain/blocks/BuildData.h"
#include "game/terrain/looks/HexShape.h"

#include <algorithm>

using Qel::MapFile::Piece;

const FieldTable& GridTerrain::Fields()
{
    static const FieldTable table =
        FieldTable::Of<GridTerrain>("GridTerrain")
            .Base<TerrainBase>()
            .Add("data", &GridTerrain::data, "The lists of pieces")
            .Add("dResource", &GridTerrain::dResource, "The map file of the sites")
            .Add("bResource", &GridTerrain::bResource, "That of the blocks")
            .Add("iResource", &GridTerrain::iResource, "That of the items")
            .Add("rResource", &GridTerrain::rResource, "That of the roads")
            .Add("aResource", &GridTerrain::aResource, "That of each area's road cells")
            .Add("a1Resource", &GridTerrain::a1Resource, "That of each area's cells")
            .Add("a2Resource", &GridTerrain::a2Resource, "That of each area's neighbours")
            .Add("a3Resource", &GridTerrain::a3Resource, "That of each area's edge")
            .Add("size", &GridTerrain::size, "The scale of every piece")
            .Add("lastLevel", &GridTerrain::lastLevel, "The zoom level that it starts from")
            .Add("levels", &GridTerrain::levels,
                 "The view levels, rising; a zoom level gets the last that is not above it")
            .Add("closeLevel", &GridTerrain::closeLevel, "From this view level on the server sends nothing");
    return table;
}

// The data sync is closed first, so the zoom step tells the server no level but 0. UpdateProcess
// moves lastLevel by one step at most: from 0 it reaches 1, from 5 only 4.
void GridTerrain::Render()
{
    CloseDataSync();
    UpdateProcess(1);
    Create(r);
}

void GridTerrain::Create()
{
    if (notice)
        notice->TerrainInit(x, y);
    // The cell at the map's extent, plus two on each axis, gives the grid's size; a result of 0 or
    // less is refused below.
    const Vec2i grid = Qel::HexCube::FromPosition({float(x), 0, float(y)}).ToOffset() + Vec2i{2, 2};
    if (!data || grid.x <= 0 || grid.y <= 0)
        throw DataError(Format("{0}: a terrain needs its size and its lists of pieces", Object().Name()));
    blockMap = std::make_shared<NameMap>(grid.x, grid.y);
    itemMap = std::make_shared<NameMap>(grid.x, grid.y);

    const auto isInGrid = [this](Vec2i cell) { return blockMap->In(cell, true); };
    // The length of the list goes along as the bound for the pieces' indices, which Place uses
    // without a check of its own.
    const std::vector<Piece> blocks = Qel::MapFile::ReadPieces(bResource.Get(), data->bList.size(), isInGrid);
    const std::vector<Piece> items = Qel::MapFile::ReadPieces(iResource.Get(), data->iList.size(), isInGrid);
    const Qel::MapFile::CellLists roads = Qel::MapFile::ReadCells(rResource.Get(), 2, isInGrid);
    Qel::MapFile::ReadCells(aResource.Get(), 0, isInGrid); // only checked here
    const auto areas = Qel::AreaService::single();
    // Before SetAreas, which tests its cells against this map.
    areas->SetMap(blockMap);
    areas->SetAreas(a1Resource.Get(), a2Resource.Get(), a3Resource.Get());

    Place(blocks, data->bList, *blockMap);
    Place(items, data->iList, *itemMap);
    if (BattleLand* land = Object().Find<BattleLand>())
    {
        std::vector<Vec2i> cells;
        std::ranges::transform(blocks, std::back_inserter(cells), &Piece::cell);
        land->Build(cells, roads);
    }
    Qel::LogTools::Process("Create Terrain");
    const auto scene = Qel::BigGameService::single();
    scene->Init(Qel::BigGameService::Grid(grid.x, grid.y));
    scene->SetRoads(aResource.Get());
    TerrainBase::Create();
    // Set last: if a first build throws, the status is still None and OnUpdate does nothing.
    status = TerrainStatus::Generate;
}

void GridTerrain::Place(std::span<const Piece> pieces, std::span<const Ref<Template>> templates,
                        NameMap& names)
{
    for (const Piece& piece : pieces)
    {
        // A missing template was reported when the list was read.
        const Template* source = templates[size_t(piece.index)].Get();
        if (!source)
            continue;
        // Placed below the terrain's own object, where the merging in BattleLand looks for the
        // pieces.
        SceneObject* object = Instantiate(source->Root(), &Object());
        object->SetPosition(HexShape::Centre(piece.cell));
        object->SetLocalRotation(FromEuler({0, float(piece.angle), 0}));
        object->SetLocalScale(size);
        // The name is that of the template's root, and the cell is centred, as in the grid test of
        // Create.
        names.Set(piece.cell, source->Root().Name(), true);
    }
}
