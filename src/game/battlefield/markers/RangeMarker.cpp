/*
 * Keeps a marker's centre cell and its place in the world in step, and tests cells by hex
 * distance.
 */
#include "game/battlefield/markers/RangeMarker.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "framework/core/hex/HexCube.h"

const FieldTable& RangeMarker::Fields()
{
    static const FieldTable table = FieldTable::Of<RangeMarker>("RangeMarker")
                                        .Add("radius", &RangeMarker::radius, "World units for each step");
    return table;
}

void RangeMarker::SetOffset(Vec2i p)
{
    point = p;
    Object().SetPosition(Qel::HexCube::FromOffset(p).ToPosition());
}

bool RangeMarker::IsTouch(Vec2i p) const
{
    // The comparison is strict: size 1 covers the centre alone, and size 0 covers nothing.
    return Qel::HexCube::Distance(Qel::HexCube::FromOffset(point), Qel::HexCube::FromOffset(p)) < float(size);
}
