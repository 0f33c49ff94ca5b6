/*
 * Derives from the lists of a mesh what drawing needs: normals, the bounding box and two flags
 * about the data. RecalculateNormals changes a list, so it has to run before Apply, which judges
 * the lists as they are at that moment.
 */
#include "engine/view/art/Mesh.h"

#include <algorithm>

void Mesh::RecalculateNormals()
{
    normals.assign(vertices.size(), Vec3f());
    // An incomplete triangle at the end is left out: with 7 indices the loop handles 0 to 5.
    for (size_t i = 0; i + 2 < indices.size(); i += 3)
    {
        const uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
        // Indices are checked here too, because Apply may not have run yet.
        if (std::max({a, b, c}) >= vertices.size())
            continue;
        // Not normalised: large faces count for more.
        const Vec3f normal = Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]);
        for (const uint32_t corner : {a, b, c})
            normals[corner] += normal;
    }
    for (Vec3f& normal : normals)
    {
        // The faces of tiny solids have areas far below what Normalised accepts.
        const float length = Length(normal);
        // Vertices without a face, or whose faces cancel out, keep a zero normal instead of being
        // divided by 0.
        normal = length > 0 ? normal / length : Vec3f();
    }
}

void Mesh::Apply()
{
    version++;
    // Starts at the first vertex, so that the box does not reach to the origin for a mesh that
    // lies elsewhere.
    box = vertices.empty() ? Bounds() : Bounds{vertices[0], vertices[0]};
    for (const Vec3f vertex : vertices)
        box.Include(vertex);

    const auto fits = [this](size_t count) { return count == 0 || count == vertices.size(); };
    sound = fits(normals.size()) && fits(colors.size()) && fits(uv.size()) && indices.size() % 3 == 0 &&
            std::ranges::is_sorted(partStarts) &&
            std::ranges::all_of(partStarts, [this](uint32_t start) { return start <= indices.size(); }) &&
            std::ranges::all_of(indices, [this](uint32_t index) { return index < vertices.size(); });

    // The loop below looks up colours and normals by index without checking, which is only
    // possible once the mesh is sound.
    faceted = sound;
    for (size_t i = 0; i < indices.size() && faceted; i++)
    {
        // Compares with the first corner of the same triangle: index 7 belongs to the one starting
        // at 7 - 1 = 6.
        const uint32_t first = indices[i - i % 3], own = indices[i];
        faceted = (colors.empty() || colors[own] == colors[first]) &&
                  (normals.empty() || Distance(normals[own], normals[first]) < 0.01f);
    }
}
