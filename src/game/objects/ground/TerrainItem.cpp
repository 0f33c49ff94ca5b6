/*
 * Works out how an item and its parts lie after quarter turns. SetOri turns the object itself,
 * while getItemInfos adds the parent's turns to the item's own and lets FormatItemInfo turn a copy
 * of each part, so the stored infos stay as they were.
 */
#include "game/objects/ground/TerrainItem.h"

#include "engine/tree/SceneObject.h"
#include "game/objects/ground/TerrainMesh.h"

namespace Qel {

namespace {

int32_t WithoutFullTurn(int32_t quarterTurns)
{
    // Takes off one full turn at most, which is enough for the sum of two orientations: 3 + 2 = 5
    // becomes 1.
    return quarterTurns < 4 ? quarterTurns : quarterTurns - 4;
}

}

const FieldTable& TerrainItemInfo::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TerrainItemInfo>("TerrainItemInfo")
            .Add("info", &TerrainItemInfo::info, "The size of the part")
            .Add("point", &TerrainItemInfo::point, "The point that it turns about")
            .Add("r", &TerrainItemInfo::r, "Its own quarter turns");
    return table;
}

const FieldTable& TerrainItem::Fields()
{
    static const FieldTable table = FieldTable::Of<TerrainItem>("TerrainItem")
                                        .Add("radius", &TerrainItem::radius, "The room that it takes")
                                        .Add("infos", &TerrainItem::infos, "Its parts")
                                        .Add("Meshes", &TerrainItem::Meshes, "Its pieces")
                                        .Add("r", &TerrainItem::r, "Its quarter turns")
                                        .Add("ori", &TerrainItem::ori, "The quarter turns of its model");
    return table;
}

void TerrainItem::SetOri(int32_t orientation)
{
    r = WithoutFullTurn(orientation);
    Object().SetLocalRotation(FromEuler({0, float(r) * 90, 0}));
}

std::vector<TerrainItemInfo> TerrainItem::getItemInfos(int32_t parentOrientation) const
{
    std::vector<TerrainItemInfo> turned;
    for (const TerrainItemInfo& info : infos)
        turned.push_back(FormatItemInfo(WithoutFullTurn(parentOrientation + r), info));
    return turned;
}

TerrainItemInfo TerrainItem::FormatItemInfo(int32_t orientation, TerrainItemInfo itemInfo)
{
    auto& [offset, info, point, turns] = itemInfo;
    // An odd number of quarter turns swaps width and depth.
    if (orientation == 1 || orientation == 3)
    {
        info = {info.z, 0, info.x};
        point = {point.z, 0, point.x};
    }
    turns = WithoutFullTurn(orientation + turns);
    // Uses the values already swapped and summed above. For orientation 1, info (2, 0, 4), point
    // (0.5, 0, 1) and r = 0, they are (4, 0, 2), (1, 0, 0.5) and 1, so the offset is (-3, 0,
    // -0.5).
    offset = {turns <= 1 ? point.x - info.x : -point.x, 0,
              turns == 0 || turns == 3 ? point.z - info.z : -point.z};
    return itemInfo;
}

}
