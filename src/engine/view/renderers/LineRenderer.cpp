/*
 * Draws a line through its points as a ribbon. Show brings the points into the world, spreads
 * width and colour evenly over their number, not over the distance between them, and leaves the
 * band itself to AddRibbon.
 */
#include "engine/view/renderers/LineRenderer.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/renderers/Ribbon.h"

#include <stdexcept>

const FieldTable& LineRenderer::Fields()
{
    static const FieldTable table =
        FieldTable::Of<LineRenderer>("LineRenderer")
            .Base<Renderer>()
            .Add("points", &LineRenderer::points, "The way of the line; none hides it")
            .Add("startWidth", &LineRenderer::startWidth, "At the first point")
            .Add("endWidth", &LineRenderer::endWidth, "At the last point")
            .Add("startColor", &LineRenderer::startColor, "At the first point")
            .Add("endColor", &LineRenderer::endColor, "At the last point")
            .Add("worldSpace", &LineRenderer::worldSpace,
                 "The points stay where they are when the object moves")
            .Add("flat", &LineRenderer::flat, "Lies flat like a road, instead of facing the camera")
            .Add("closed", &LineRenderer::closed, "Runs on from the last point to the first");
    return table;
}

void LineRenderer::SetPoint(size_t index, Vec3f point)
{
    if (index >= points.size())
        throw std::logic_error("The line has no such point");
    points[index] = point;
}

void LineRenderer::Show(SceneView& view)
{
    if (points.size() < 2)
        return;
    // Shared by all line renderers, hence cleared on each call.
    static std::vector<RibbonPoint> way; // keeps its memory
    way.clear();
    // A closed line gets its first point once more at the end. AddRibbon recognises a closed band
    // by these identical positions.
    const size_t count = points.size() + (closed ? 1 : 0);
    for (size_t i = 0; i < count; i++)
    {
        // Four points that are closed make a count of 5, so t runs 0, 0.25, 0.5, 0.75, 1 and the
        // last index wraps to point 0. That point then has the end's width and colour. At least
        // two points are left here, so the divisor is not zero.
        const float t = float(i) / float(count - 1);
        const Vec3f& point = points[i % points.size()];
        way.push_back({worldSpace ? point : TransformPoint(Object().LocalToWorld(), point),
                       Lerp(startWidth, endWidth, t),
                       {Lerp(startColor.r, endColor.r, t), Lerp(startColor.g, endColor.g, t),
                        Lerp(startColor.b, endColor.b, t), Lerp(startColor.a, endColor.a, t)}});
    }
    AddRibbon(view, way, flat ? RibbonFacing::Up : RibbonFacing::Camera, SharedMaterial());
}
