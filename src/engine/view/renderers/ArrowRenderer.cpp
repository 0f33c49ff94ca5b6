/*
 * Draws an arched arrow as one or two camera-facing ribbons. Show skips arrows that are too short,
 * then has ShowLayer build the outline, if there is one, and the arrow itself from the same arch.
 * PointAt gives the arch for both.
 */
#include "engine/view/renderers/ArrowRenderer.h"

#include "engine/view/renderers/Ribbon.h"

#include <algorithm>

const FieldTable& ArrowRenderer::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ArrowRenderer>("ArrowRenderer")
            .Base<Renderer>()
            .Add("start", &ArrowRenderer::start, "Where it begins, in the world")
            .Add("end", &ArrowRenderer::end, "Where its tip is")
            .Add("arch", &ArrowRenderer::arch, "How high it rises, as a part of its length")
            .Add("startWidth", &ArrowRenderer::startWidth, "Of the shaft at its start")
            .Add("endWidth", &ArrowRenderer::endWidth, "Of the shaft below the head")
            .Add("headLength", &ArrowRenderer::headLength, "At most half of the arrow")
            .Add("headWidth", &ArrowRenderer::headWidth, "Where the head is widest")
            .Add("color", &ArrowRenderer::color, "Multiplies the material's colour")
            .Add("edgeColor", &ArrowRenderer::edgeColor, "Of the outline")
            .Add("edge", &ArrowRenderer::edge, "Width of the outline; 0 for none");
    return table;
}

void ArrowRenderer::Set(Vec3f from, Vec3f to)
{
    start = from;
    end = to;
}

Vec3f ArrowRenderer::PointAt(float t) const
{
    // The factor 4 * t * (1 - t) is 0 at both ends and 1 in the middle, so a length of 10 with an
    // arch of 0.2 rises by 2 at t = 0.5.
    return LerpUnclamped(start, end, t) + Vec3f{0, 4 * t * (1 - t) * arch * Distance(start, end), 0};
}

void ArrowRenderer::Show(SceneView& view)
{
    // Also keeps ShowLayer from dividing by a length of zero.
    if (Distance(start, end) < 0.01f)
        return;
    if (edge > 0)
        ShowLayer(view, edgeColor, edge);
    ShowLayer(view, color, 0);
}

void ArrowRenderer::ShowLayer(SceneView& view, Color layerColor, float margin) const
{
    constexpr int steps = 20;
    const float length = Distance(start, end);
    // Turns the head's length into a part of the way. The arch is steeper at its ends, by 4 *
    // arch, so a step of t covers more ground there: length 10 and arch 0.2 give 0.45 / 12.8,
    // about 0.035.
    const float head = std::min(headLength / (length * Length(Vec2f{1, 4 * arch})), 0.5f);
    const float neck = 1 - head - margin / length;
    std::array<RibbonPoint, steps + 3> points;
    for (int i = 0; i <= steps; i++)
    {
        const float t = float(i) / steps;
        points[size_t(i)] = {PointAt(t * neck), Lerp(startWidth, endWidth, t) + 2 * margin, layerColor};
    }
    // Same place as the last shaft point but wider, which makes the step from shaft to head.
    points[steps + 1] = {PointAt(neck), headWidth + 4 * margin, layerColor};
    points[steps + 2] = {PointAt(1), margin, layerColor};
    // The outline goes one place earlier in the queue than the arrow.
    AddRibbon(view, points, RibbonFacing::Camera, SharedMaterial(), margin > 0 ? -1 : 0);
}
