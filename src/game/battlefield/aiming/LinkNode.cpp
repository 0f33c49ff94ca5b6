/*
 * Draws a line from a unit to a marker placed on the map. To detaches and places the marker and
 * raises show, and from then on each update rewrites the line from both current positions. This
 * lasts until Clear empties the line, which also happens on the next update once unitElement is
 * empty.
 */
#include "game/battlefield/aiming/LinkNode.h"

#include "engine/tree/SceneObject.h"
#include "game/battlefield/markers/Marker.h"

const FieldTable& LinkNode::Fields()
{
    static const FieldTable table = FieldTable::Of<LinkNode>("LinkNode")
                                        .Add("line", &LinkNode::line, "From the unit to the marker")
                                        .Add("radius", &LinkNode::radius, "The marker's scale at size 1")
                                        .Add("center", &LinkNode::center, "The marker");
    return table;
}

void LinkNode::SetSize(float size) const
{
    Markers::CoverCells(*center, size, radius);
}

void LinkNode::To(Vec3f position)
{
    center->SetParent(nullptr, SceneObject::Keep::World);
    center->SetPosition(position);
    center->SetActive(true);
    show = true;
}

void LinkNode::Clear()
{
    line->points.clear();
    center->SetActive(false);
    show = false;
}

void LinkNode::OnUpdate()
{
    if (show && unitElement)
        line->points = {unitElement->GetPosition(), center->Position()};
    else if (show)
        Clear();
}

// The detached marker would stay on the map while its unit lies in the pool.
void LinkNode::OnDisable()
{
    if (show && line && center)
        Clear();
}

void LinkNode::OnDestroy()
{
    // A marker that To has detached has no parent left, so it is destroyed here by hand.
    if (center && !center->Parent())
        center->Destroy();
}
