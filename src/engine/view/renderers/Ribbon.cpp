/*
 * Turns a row of points into a band of quads for the view. AddRibbon first drops bands that the
 * view can't see, then widens each point to both sides, across the line's direction and the
 * direction of sight, and joins neighbouring pairs. The colours of the points are mixed with the
 * material's along the way.
 */
#include "engine/view/renderers/Ribbon.h"

#include "engine/view/scene/SceneView.h"

#include <algorithm>

namespace {

// Needs at least one point. The box grows by the full greatest width on every side, more than the
// half that the band reaches out.
bool SeesRibbon(const SceneView& view, std::span<const RibbonPoint> points)
{
    Bounds box = {points[0].position, points[0].position};
    float widest = 0;
    for (const RibbonPoint& point : points)
    {
        box.Include(point.position);
        widest = std::max(widest, point.width);
    }
    const Vec3f margin = {widest, widest, widest};
    return view.Sees({box.min - margin, box.max + margin});
}

// The direction in which the band's face is looked at.
Vec3f RibbonNormal(const Lens& lens, Vec3f position, RibbonFacing facing)
{
    if (facing == RibbonFacing::Up)
        return {0, -1, 0};
    // An orthographic camera looks the same way everywhere; otherwise the direction depends on the
    // point.
    return lens.orthographic ? lens.rotation * Vec3f{0, 0, 1} : position - lens.position;
}

}

void AddRibbon(SceneView& view, std::span<const RibbonPoint> points, RibbonFacing facing,
               const Material* material, int queueShift)
{
    if (points.size() < 2 || !SeesRibbon(view, points))
        return;
    const Color first = material ? material->GetColor() : Color();
    const Color second = material ? material->SecondColor() : Color();
    static std::vector<LooseVertex> quads; // keeps its memory
    quads.clear();
    const size_t last = points.size() - 1;
    // Takes at least four points, a triangle with its first corner repeated.
    const bool isClosed = last > 2 && Identical(points[0].position, points[last].position);
    LooseVertex left = {}, right = {};
    for (size_t i = 0; i < points.size(); i++)
    {
        const RibbonPoint& point = points[i];
        const float t = float(i) / float(last);
        // The direction at a point runs from its neighbour before to the one after. In a closed
        // band of five points, index 4 repeats index 0, so both use 3 and 1 as neighbours and the
        // seam fits. An open end uses itself in place of the missing neighbour.
        const size_t before = i > 0 ? i - 1 : isClosed ? last - 1 : 0;
        const size_t after = i < last ? i + 1 : isClosed ? 1 : last;
        const Vec3f along = points[after].position - points[before].position;
        const Vec3f aside =
            Normalised(Cross(RibbonNormal(view.lens, point.position, facing), along)) * (point.width / 2);
        const uint32_t color = PackColor(
            {point.color.r * Lerp(first.r, second.r, t), point.color.g * Lerp(first.g, second.g, t),
             point.color.b * Lerp(first.b, second.b, t), point.color.a * Lerp(first.a, second.a, t)});
        const LooseVertex nextLeft = {point.position - aside, {t, 0}, color};
        const LooseVertex nextRight = {point.position + aside, {t, 1}, color};
        // The first point only sets the left and right edge, so n points give n - 1 quads.
        if (i > 0)
            quads.insert(quads.end(), {left, right, nextRight, nextLeft});
        left = nextLeft;
        right = nextRight;
    }
    const Material::Surface fading = {
        .sourceBlend = 5, .targetBlend = 10, .writesDepth = false, .texture = {}};
    // The shift is added to the material's queue as well as to the fallback of 3000.
    view.AddQuads(quads, material ? material->GetSurface() : fading,
                  (material && material->RenderQueue() >= 0 ? material->RenderQueue() : 3000) + queueShift);
}
