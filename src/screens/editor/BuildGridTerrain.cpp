/*
 * Tools of the editor that work on the whole map: they clear error markers, lay a border or roads,
 * turn covers into blocks and fill the grid. Those that lay a given template choose it with
 * SetAddAssets and then call AddBlock cell by cell, so the choice has to come first, and it stays
 * in force when the tool ends. Roads come later than the command for them, as their service is
 * awaited.
 */
#include "screens/editor/BuildGridTerrain.h"

#include "engine/view/renderers/MeshRenderer.h"
#include "framework/core/LogTools.h"
#include "framework/core/hex/HexCube.h"
#include "framework/shell/services/AddressService.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/blocks/BuildCover.h"

namespace Qel {

const FieldTable& BuildGridTerrain::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BuildGridTerrain>("BuildGridTerrain")
            .Base<BuildTerrain>()
            .Add("path", &BuildGridTerrain::path,
                 "Of a file, below /maps/ in the data folder: {0} map id, {1} suffix")
            .Add("local", &BuildGridTerrain::local, "The export writes the map files")
            .Add("online", &BuildGridTerrain::online, "It uploads the map to the map service")
            .Add("mapNo", &BuildGridTerrain::mapNo, "The map whose roads MakeRoad asks for")
            .Add("mapId", &BuildGridTerrain::mapId, "The map's id in file names and in the upload")
            .Add("blockX", &BuildGridTerrain::blockX,
                 "Columns of the blocks that the server sends the map in")
            .Add("blockY", &BuildGridTerrain::blockY, "Their rows")
            .Add("data", &BuildGridTerrain::data, "The lists of pieces, the same as the battlefield's")
            .Add("errBody", &BuildGridTerrain::errBody, "The parent of the error markers")
            .Add("errObj", &BuildGridTerrain::errObj, "Marks the edge of an area that cannot be closed")
            .Add("boundary", &BuildGridTerrain::boundary, "The block that MakeBoundary lays")
            .Add("bx", &BuildGridTerrain::bx, "Half the boundary's width, in world units")
            .Add("by", &BuildGridTerrain::by, "Half its depth")
            .Add("road", &BuildGridTerrain::road, "The block of roads")
            .Add("resource", &BuildGridTerrain::resource, "The block that FixCover lays for resources");
    return table;
}

void BuildGridTerrain::ClearErr()
{
    // Goes from the last child to the first, so that a child that leaves the list does not shift
    // those still to come. Without errBody the count is 0.
    for (size_t i = errBody ? errBody->ChildCount() : 0; i > 0; i--)
        errBody->Child(i - 1)->DestroyNow();
}

void BuildGridTerrain::MakeBoundary()
{
    SetAddAssets(boundary);
    // Walks in world units, not in cells, and takes length + 1 points: with bx = 2 the first side
    // has 5, from x = -2 to x = 2. Each side ends where the next begins, so the corner cells are
    // laid twice.
    const auto laySide = [this](Vec2i from, Vec2i step, int32_t length) {
        for (int32_t i = 0; i <= length; i++)
            AddBlock(HexCube::FromPosition({float(from.x + step.x * i), 0, float(from.y + step.y * i)})
                         .ToOffset());
    };
    laySide({-bx, by}, {1, 0}, 2 * bx);
    laySide({bx, by}, {0, -1}, 2 * by);
    laySide({bx, -by}, {-1, 0}, 2 * bx);
    laySide({-bx, -by}, {0, 1}, 2 * by);
}

void BuildGridTerrain::MakeRoad()
{
    FetchRoads().Detach();
}

Task<> BuildGridTerrain::FetchRoads()
{
    const auto lines = co_await AddressService::GetRoadmap(mapNo);
    // No answer leaves the map and the chosen template as they were.
    if (!lines)
        co_return;
    LogTools::Process("RenderFinish: RoadLength: {0}", lines->size());
    // Chosen only after the wait, since the user may have taken another template meanwhile.
    // Nothing is awaited from here on, so the choice holds for all the roads.
    SetAddAssets(road);
    for (const AddressService::Road& line : *lines)
        for (const Vec2i cell : line)
            AddBlock(cell);
}

void BuildGridTerrain::FixCover()
{
    ForEach([this](Vec2i cell, BuildBlock& block) {
        const BuildCover* cover = block.GetCover();
        if (!cover || (cover->key != "road" && cover->key != "resource"))
            return;
        // The cover's key is read before RemoveBlock, because the cover comes from the block that
        // goes.
        SetAddAssets(cover->key == "road" ? road : resource);
        RemoveBlock(cell);
        AddBlock(cell);
    });
}

void BuildGridTerrain::Full()
{
    // The upper end is left out: x = 4 gives the columns -2 to 1.
    for (int32_t column = -(x / 2); column < x / 2; column++)
        for (int32_t row = -(y / 2); row < y / 2; row++)
            MakeBlock({column, row});
}

void BuildGridTerrain::replaceMaterial(const SceneObject& object, const std::vector<Material*>& materials)
{
    // The object's own renderer keeps its materials. A child without a renderer is still searched
    // for deeper ones.
    for (size_t i = 0; i < object.ChildCount(); i++)
    {
        if (auto* renderer = object.Child(i)->Find<MeshRenderer>())
            renderer->SetMaterials(materials);
        replaceMaterial(*object.Child(i), materials);
    }
}

}
