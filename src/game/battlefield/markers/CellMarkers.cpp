/*
 * Places markers on hex cells: SelectNode moves one object to a cell, while ShowNode covers a
 * range with copies of `item`. ShowNode's list of copies only grows, and those beyond the current
 * range are switched off for later use.
 */
#include "game/battlefield/markers/CellMarkers.h"

#include "engine/base/fields/FieldTable.h"
#include "framework/core/geometry/ModelTools.h"

#include <algorithm>

const FieldTable& SelectNode::Fields()
{
    static const FieldTable table = FieldTable::Of<SelectNode>("SelectNode")
                                        .Add("offset", &SelectNode::offset, "From the middle of the cell");
    return table;
}

void SelectNode::Select(Qel::HexCube hex)
{
    node = hex;
    Object().SetPosition(hex.ToPosition() + offset);
}

bool SelectNode::IsShow() const
{
    return Object().IsActive();
}

const FieldTable& ShowNode::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ShowNode>("ShowNode").Add("item", &ShowNode::item, "Copied for each marker");
    return table;
}

void ShowNode::Refresh(Vec2i p, int32_t range)
{
    Qel::HexCube::DistanceRange(hexList, p, range);
    while (list.size() < hexList.size())
        list.emplace_back(Qel::ModelTools::Create(*item, &Object()));
    // Goes through all markers, not just the cells: after shrinking from 19 cells to 7, the last
    // 12 are switched off here.
    for (size_t i = 0; i < list.size(); i++)
    {
        if (i < hexList.size())
            list[i]->SetPosition(Qel::HexCube::FromOffset(hexList[i]).ToPosition());
        list[i]->SetActive(i < hexList.size());
    }
}

// Keeps hexList, so In still answers for the last range after this.
void ShowNode::Cancel() const
{
    for (const Ref<SceneObject>& marker : list)
        marker->SetActive(false);
}

bool ShowNode::In(Vec2i p) const
{
    return std::ranges::find(hexList, p) != hexList.end();
}
