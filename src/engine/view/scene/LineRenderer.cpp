/*
 * Draws a line through points as a flat band that turns towards the camera. Show() takes the
 * points into the world, finds a left and a right edge at each, joins neighbouring edges into
 * quads and hands them to the view as one run. The band depends on the lens, so it is built anew
 * for each camera.
 */
#include "engine/view/scene/LineRenderer.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/scene/SceneView.h"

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
                 "The points stay where they are when the object moves");
    return table;
}

// Replaces a point that exists and throws for any other index; the line doesn't grow here.
void LineRenderer::SetPoint(size_t index, Vec3f point)
{
    if (index >= points.size())
        throw std::logic_error("The line has no such point");
    points[index] = point;
}

void LineRenderer::Show(SceneView& view)
{
    // A single point has no direction, and the division for t below would be by zero.
    if (points.size() < 2)
        return;
    std::vector<Vec3f> way = points;
    if (!worldSpace)
        for (Vec3f& point : way)
            point = TransformPoint(Object().LocalToWorld(), point);

    // Both edges at each point, aside of the way as the camera sees it.
    std::vector<LooseVertex> edges;
    for (size_t i = 0; i < way.size(); i++)
    {
        // Counts points, not length: the third of five is at 0.5 however far apart they lie.
        const float t = float(i) / float(way.size() - 1);
        // From the point before to the point after, so two neighbouring quads share one slanted
        // edge and leave no gap at a bend. The ends use their single neighbour.
        const Vec3f along = way[std::min(i + 1, way.size() - 1)] - way[i == 0 ? 0 : i - 1];
        const Vec3f ahead =
            view.lens.orthographic ? view.lens.rotation * Vec3f{0, 0, 1} : way[i] - view.lens.position;
        // At right angles to both the view and the way, which turns the flat side to the camera;
        // half of the width goes to each side.
        const Vec3f aside = Normalised(Cross(ahead, along)) * (Lerp(startWidth, endWidth, t) / 2);
        const uint32_t color =
            PackColor({Lerp(startColor.r, endColor.r, t), Lerp(startColor.g, endColor.g, t),
                       Lerp(startColor.b, endColor.b, t), Lerp(startColor.a, endColor.a, t)});
        edges.push_back({way[i] - aside, {t, 0}, color});
        edges.push_back({way[i] + aside, {t, 1}, color});
    }
    std::vector<LooseVertex> quads;
    // Each point gave two edges, so three points make six entries and two quads. The last two are
    // swapped to go round the quad instead of crossing it.
    for (size_t i = 0; i + 3 < edges.size(); i += 2)
        quads.insert(quads.end(), {edges[i], edges[i + 1], edges[i + 3], edges[i + 2]});

    const Material* material = SharedMaterial();
    const Material::Surface surface =
        material
            ? material->GetSurface()
            : Material::Surface{.sourceBlend = 5, .targetBlend = 10, .writesDepth = false, .texture = {}};
    // A negative queue means that the material has not chosen one.
    view.AddQuads(quads, surface, material && material->RenderQueue() >= 0 ? material->RenderQueue() : 3000);
}
