/*
 * Turns a ring of points into a filled mesh, an outline or both. SetList stores the ring and calls
 * Make, which hands it to the line renderer and has GenPolyMesh build the fill. The item owns that
 * mesh, and the filter is only given a pointer to it.
 */
#include "game/terrain/areas/AreaItem.h"

#include "framework/core/geometry/ModelTools.h"
#include "game/terrain/areas/Triangulation.h"

namespace Qel {

const FieldTable& AreaItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AreaItem>("AreaItem")
            .Add("line", &AreaItem::line, "The ring is drawn as a line")
            .Add("mesh", &AreaItem::mesh, "It is filled")
            .Add("filter", &AreaItem::filter, "Shows the fill, in the colour of its material")
            .Add("lineRenderer", &AreaItem::lineRenderer, "Shows the line");
    return table;
}

void AreaItem::Make()
{
    if (line)
        lineRenderer->points = list;
    if (mesh)
    {
        // The assignment destroys the previous mesh, so the filter has to get the new pointer
        // right after it.
        fill = GenPolyMesh(list);
        filter->mesh = fill.get();
    }
    // Also set for an empty ring, so it stays true after Clear.
    check = true;
}

void AreaItem::SetList(std::vector<Vec3f> ring)
{
    list = std::move(ring);
    Make();
}

void AreaItem::ChangeColor(Color color) const
{
    if (filter)
        ModelTools::ChangeColor(filter->Object(), color);
}

void AreaItem::ChangeAlpha(float alpha) const
{
    if (filter)
        ModelTools::ChangeAlpha(filter->Object(), alpha);
}

std::vector<int32_t> AreaItem::PolygonToTriangles(std::vector<Vec3f> polygonVertex, bool filpTriangle)
{
    // When the triangulation gives no result the list is empty, and the mesh then has vertices but
    // no faces.
    std::vector<int32_t> indices =
        PolygonTool::Triangulation(std::move(polygonVertex)).GetTriangles().value_or(std::vector<int32_t>());
    // Swapping two corners turns a triangle over: {0, 1, 2} becomes {0, 2, 1}.
    for (size_t i = 0; filpTriangle && i < indices.size(); i += 3)
        std::swap(indices[i + 1], indices[i + 2]);
    return indices;
}

std::unique_ptr<Mesh> AreaItem::GenPolyMesh(const std::vector<Vec3f>& polyVerts)
{
    const std::vector<int32_t> indices = PolygonToTriangles(polyVerts, true);
    auto made = std::make_unique<Mesh>();
    made->vertices = polyVerts;
    made->indices.assign(indices.begin(), indices.end());
    made->RecalculateNormals();
    made->Apply();
    return made;
}

}
