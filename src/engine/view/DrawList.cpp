/*
 * Collects flat triangles in shared vertex and index lists and splits the indices into batches of
 * one texture and clip; Use chooses the batch, and Quad and Triangles extend the last one.
 */
#include "engine/view/DrawList.h"

#include <stdexcept>

void DrawList::Clear()
{
    vertices.clear();
    indices.clear();
    batches.clear();
}

void DrawList::Use(const Texture* texture, RectI clip)
{
    if (!batches.empty())
    {
        Batch& last = batches.back();
        if (last.texture == texture && last.clip == clip)
            return;
        // A batch without triangles is taken over, so that two calls of Use in a row leave no
        // empty one between.
        if (last.indexCount == 0)
        {
            last.texture = texture;
            last.clip = clip;
            return;
        }
    }
    batches.push_back({texture, clip, uint32_t(indices.size()), 0});
}

void DrawList::Quad(const FlatVertex (&corners)[4])
{
    if (batches.empty())
        throw std::logic_error("DrawList: Use comes before the first triangle");
    const uint32_t first = uint32_t(vertices.size());
    vertices.insert(vertices.end(), corners, corners + 4);
    // Two triangles that share the diagonal from 0 to 2: after 8 earlier vertices they are 8, 9,
    // 10 and 10, 11, 8.
    for (const uint32_t corner : {0, 1, 2, 2, 3, 0})
        indices.push_back(first + corner);
    batches.back().indexCount += 6;
}

void DrawList::Triangles(const std::vector<FlatVertex>& corners, const std::vector<uint32_t>& order)
{
    if (batches.empty())
        throw std::logic_error("DrawList: Use comes before the first triangle");
    const uint32_t first = uint32_t(vertices.size());
    vertices.insert(vertices.end(), corners.begin(), corners.end());
    // The order counts from 0 within corners; adding first moves it to the shared list.
    for (const uint32_t corner : order)
        indices.push_back(first + corner);
    batches.back().indexCount += uint32_t(order.size());
}
