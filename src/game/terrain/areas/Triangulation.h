#pragma once

#include "engine/base/maths/Vectors.h"

#include <optional>
#include <vector>

namespace PolygonTool {

// The normal of the plane in which corners are judged.
enum class CompareAxle : int32_t
{
    X,
    Y,
    Z
};

// Cuts a simple polygon into triangles by clipping its ears. With the axis Y it must run counter-clockwise,
// seen with x to the right and z up.
class Triangulation
{
public:
    // The corners that one step found, by their index.
    struct SplitResult
    {
        std::vector<int32_t> raisedVertexs;
        std::vector<int32_t> concaveVertexs;
        std::vector<int32_t> polygonEars;
    };

    // Throws std::out_of_range for a single vertex.
    explicit Triangulation(std::vector<Vec3f> polygon);

    void SetCompareAxle(CompareAxle value) { axle = value; }
    // Three indices for each triangle: previous, ear, next. None when a step finds no ear.
    std::optional<std::vector<int32_t>> GetTriangles();
    // Clips the first ear, if there is one.
    std::optional<SplitResult> SplitPolygon();
    // By x and z; edges and corners count as inside.
    static bool IsIn(Vec3f p, Vec3f a, Vec3f b, Vec3f c);

private:
    // By place in the ring, which wraps.
    int32_t IdAt(size_t place) const { return ring[place % ring.size()]; }
    Vec3f VertexAt(size_t place) const { return vertices[size_t(IdAt(place))]; }
    bool IsConcave(size_t before) const;
    bool HoldsVertex(size_t before) const;

    CompareAxle axle = CompareAxle::Y;
    std::vector<Vec3f> vertices;
    std::vector<int32_t> ring; // what is still to be clipped
    std::vector<int32_t> triangles;
};

}
