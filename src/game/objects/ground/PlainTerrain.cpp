/*
 * Places points on the bare rectangle by scaling random draws to x and y, and reports 100 percent
 * as soon as it is created.
 */
#include "game/objects/ground/PlainTerrain.h"

namespace Qel {

const FieldTable& PlainTerrain::Fields()
{
    static const FieldTable table = FieldTable::Of<PlainTerrain>("PlainTerrain").Base<TerrainBase>();
    return table;
}

void PlainTerrain::Create()
{
    TerrainBase::Create();
    BuildProcess(100);
}

Vec3f PlainTerrain::GetRandomPoint(SeededRandom& source) const
{
    constexpr int32_t steps = 1000;
    // A draw of 250 with x = 5 gives 1.25.
    const float across = float(source.Next(steps)) / steps;
    const float along = float(source.Next(steps)) / steps;
    return {across * float(x), 0, along * float(y)};
}

Vec3f PlainTerrain::GetBirthPoint(int32_t index) const
{
    // A fresh generator makes the point depend on index alone, not on earlier draws.
    SeededRandom source(index);
    return GetRandomPoint(source);
}

}
