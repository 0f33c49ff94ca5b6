/*
 * Checks the cells around its object in ring order and turns the object once, towards the first
 * free one.
 */
#include "game/battlefield/markers/AutoSelectNode.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "framework/core/hex/HexCube.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/space/BigGameService.h"

const FieldTable& AutoSelectNode::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AutoSelectNode>("AutoSelectNode")
            .Base<BasePart>()
            .Add("offsetAngle", &AutoSelectNode::offsetAngle, "Its yaw towards the first cell of the ring");
    return table;
}

void AutoSelectNode::Init()
{
    using Qel::HexCube;
    const std::vector<Vec2i> ring =
        HexCube::DistanceRing(HexCube::FromPosition(Object().Position()).ToOffset(), 1);
    for (size_t i = 0; i < ring.size(); i++)
    {
        const Qel::GridInfo* info = Qel::BigGameService::single()->Get(ring[i]);
        // Neighbours lie 60 degrees apart, so index 2 with an offsetAngle of 30 gives a yaw of
        // 150. Cells without info are passed over, and if none is free the rotation stays as it
        // was.
        if (info && !info->road && !info->buildElement)
            return Object().SetRotation(FromEuler({0, offsetAngle + 60 * float(i), 0}));
    }
}
