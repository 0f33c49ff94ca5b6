/*
 * Gathers the meshes below an object as sources and flattens them into one list of world space
 * triangles for building a navigation mesh. CollectSources() makes the list; WorldBounds() and
 * MakeInput() are static and take any list, so a caller can measure the sources first and pass the
 * bounds on.
 */
#include "engine/view/scene/NavSurface.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/renderers/MeshRenderer.h"
#include "engine/world/navigation/NavAgent.h"

#include <algorithm>

bool operator==(const NavSource& a, const NavSource& b)
{
    // The transforms are compared number by number, without tolerance.
    return a.mesh == b.mesh && a.area == b.area && std::ranges::equal(a.transform.m, b.transform.m);
}

const FieldTable& NavSurface::Fields()
{
    static const FieldTable table =
        FieldTable::Of<NavSurface>("NavSurface").Add("settings", &NavSurface::settings, "Who walks on it");
    return table;
}

std::vector<NavSource> NavSurface::CollectSources() const
{
    std::vector<NavSource> sources;
    for (const MeshRenderer* renderer : Object().FindBelow<MeshRenderer>())
        // An agent is no obstacle to itself.
        if (renderer->mesh && !renderer->Object().Find<NavAgent>())
            sources.push_back({renderer->mesh, renderer->Object().LocalToWorld()});
    return sources;
}

Bounds NavSurface::WorldBounds(std::span<const NavSource> sources)
{
    // Settings and bounds don't matter here, as only the vertices are used. Going through
    // MakeInput() leaves out the same meshes as the build.
    const std::vector<Vec3f> vertices = MakeInput({}, sources, {}).vertices;
    if (vertices.empty())
        return {};
    // Starts at a real vertex; starting from an empty box would draw the origin in.
    Bounds bounds = {vertices.front(), vertices.front()};
    for (const Vec3f vertex : vertices)
        bounds.Include(vertex);
    return bounds;
}

NavBuildInput NavSurface::MakeInput(const NavBuildSettings& settings, std::span<const NavSource> sources,
                                    const Bounds& bounds)
{
    NavBuildInput input = {settings, {}, {}, bounds};
    for (const NavSource& source : sources)
    {
        const Mesh* mesh = source.mesh.Get();
        if (!mesh || !mesh->IsSound())
            continue;
        // Must come before the vertices are added, since their count so far is the offset: after a
        // mesh of 4 vertices, index 2 becomes 6.
        for (const uint32_t index : mesh->indices)
            input.indices.push_back(int32_t(input.vertices.size() + index));
        for (const Vec3f vertex : mesh->vertices)
            input.vertices.push_back(TransformPoint(source.transform, vertex));
    }
    return input;
}
