/*
 * Clips ears from a ring of vertex indices until two are left. Each step sorts the corners into
 * raised and concave, takes the first raised one whose triangle holds no other vertex of the ring,
 * stores that triangle and removes the corner. A polygon of n corners thus gives n - 2 triangles.
 */
#include "game/terrain/areas/Triangulation.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

namespace PolygonTool {

// The ring takes its size from vertices, which is declared before it and so is filled first;
// polygon has been moved from by then.
Triangulation::Triangulation(std::vector<Vec3f> polygon) : vertices(std::move(polygon)), ring(vertices.size())
{
    if (vertices.size() == 1)
        throw std::out_of_range("one vertex makes no ring");
    std::iota(ring.begin(), ring.end(), 0);
}

std::optional<std::vector<int32_t>> Triangulation::GetTriangles()
{
    // Fewer than three corners give an empty list, not a missing one.
    while (ring.size() > 2)
        if (!SplitPolygon())
            return {};
    return triangles;
}

bool Triangulation::IsConcave(size_t before) const
{
    const Vec3f corner = VertexAt(before + 1);
    const Vec3f turn = Cross(corner - VertexAt(before), VertexAt(before + 2) - corner);
    // A straight corner gives 0 and counts as raised, so it can be an ear.
    return (axle == CompareAxle::X ? turn.x : axle == CompareAxle::Y ? turn.y : turn.z) > 0;
}

bool Triangulation::HoldsVertex(size_t before) const
{
    // Offsets 0 to 2 are the triangle itself; a ring of three has no others to test.
    for (size_t other = 3; other < ring.size(); other++)
        if (IsIn(VertexAt(before + other), VertexAt(before), VertexAt(before + 1), VertexAt(before + 2)))
            return true;
    return false;
}

std::optional<Triangulation::SplitResult> Triangulation::SplitPolygon()
{
    SplitResult found;
    for (size_t place = 0; place < ring.size(); place++)
    {
        // Adding the size avoids going below zero: in a ring of 5, place 0 gives 4, the last
        // corner.
        const size_t before = place + ring.size() - 1;
        const bool isConcave = IsConcave(before);
        (isConcave ? found.concaveVertexs : found.raisedVertexs).push_back(ring[place]);
        if (!isConcave && !HoldsVertex(before))
            found.polygonEars.push_back(ring[place]);
    }
    if (found.polygonEars.empty())
        return {};
    const auto ear = std::ranges::find(ring, found.polygonEars.front());
    const size_t before = size_t(ear - ring.begin()) + ring.size() - 1;
    // Must come before the erase, which shifts the places and invalidates ear.
    triangles.insert(triangles.end(), {IdAt(before), *ear, IdAt(before + 2)});
    ring.erase(ear);
    return found;
}

bool Triangulation::IsIn(Vec3f p, Vec3f a, Vec3f b, Vec3f c)
{
    const auto side = [p](Vec3f from, Vec3f to) {
        return (p.z - from.z) * (p.x - to.x) - (p.x - from.x) * (p.z - to.z);
    };
    // Equal signs mean inside, whichever way the triangle runs; a zero lies on the line of a side.
    const auto [least, most] = std::minmax({side(a, b), side(b, c), side(c, a)});
    return least >= 0 || most <= 0;
}

}
