/*
 * Tests whether points, spheres, boxes, rectangles and polygons touch or contain one another, and
 * computes where lines meet planes or other lines. Results depend on the arguments alone.
 * Point2Box is the box test with an edge of 0, and both polygon overloads run through one template
 * that turns vertices into floats.
 */
#include "framework/core/geometry/EngineTools.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Qel::EngineTools {

namespace {

// Member pointers let the box functions treat x, y and z in one loop.
constexpr std::array axes = {&Vec3f::x, &Vec3f::y, &Vec3f::z};

template <class Vertex>
bool IsInPolygon(std::span<const Vertex> polygon, Vec2f p)
{
    // A line from the point towards +x crosses the outline an odd number of times.
    bool inside = false;
    // The modulo joins the last vertex to the first. An empty polygon never enters the loop and
    // counts as not surrounding the point.
    for (size_t i = 0; i < polygon.size(); i++)
    {
        const Vertex from = polygon[i];
        const Vertex to = polygon[(i + 1) % polygon.size()];
        const Vec2f a = {float(from.x), float(from.y)};
        const Vec2f b = {float(to.x), float(to.y)};
        // The first test also rules out a.y == b.y, so the division never meets a zero. For the
        // square (0,0), (2,0), (2,2), (0,2) and the point (1,1) only the edge at x = 2 lies to the
        // right: one crossing, inside.
        if ((a.y <= p.y) != (b.y <= p.y) && p.x < a.x + (b.x - a.x) * (p.y - a.y) / (b.y - a.y))
            inside = !inside;
    }
    return inside;
}

}

bool Point2Sphere(Vec3f sourcePosition, Vec3f targetPosition, float targetRadius)
{
    return Distance(sourcePosition, targetPosition) <= targetRadius;
}

bool Sphere2Sphere(Vec3f sourcePosition, float sourceRadius, Vec3f targetPosition, float targetRadius)
{
    return Distance(sourcePosition, targetPosition) <= sourceRadius + targetRadius;
}

bool Point2Box(Vec3f sourcePosition, Vec3f targetPosition, float targetSize)
{
    return Box2Box(sourcePosition, 0, targetPosition, targetSize);
}

bool Box2Box(Vec3f sourcePosition, float sourceSize, Vec3f targetPosition, float targetSize)
{
    // One axis with a gap between the boxes is enough to keep them apart.
    return std::ranges::all_of(axes, [&](auto axis) {
        return sourcePosition.*axis - sourceSize / 2 <= targetPosition.*axis + targetSize / 2 &&
               sourcePosition.*axis + sourceSize / 2 >= targetPosition.*axis - targetSize / 2;
    });
}

bool Sphere2Box(Vec3f sourcePosition, float sourceRadius, Vec3f targetPosition, float targetSize)
{
    Vec3f nearest;
    // Clamping gives the point of the box nearest to the sphere's centre. For a box at zero with
    // edge 2 and a centre at (3,0,0) that is (1,0,0), so a radius of 2 just touches. The edge must
    // not be negative, as clamp needs ordered bounds.
    for (const auto axis : axes)
        nearest.*axis = std::clamp(sourcePosition.*axis, targetPosition.*axis - targetSize / 2,
                                   targetPosition.*axis + targetSize / 2);
    return Distance(sourcePosition, nearest) <= sourceRadius;
}

bool Point2Shape(Vec2i sourcePosition, Vec2i targetPosition, int32_t width, int32_t height)
{
    const Vec2i way = sourcePosition - targetPosition;
    // The halves are rounded down: widths 2 and 3 both reach one column to each side.
    return std::abs(way.x) <= width / 2 && std::abs(way.y) <= height / 2;
}

bool Overlaps(RectI first, RectI other)
{
    return first.MinX() <= other.MaxX() && first.MaxX() >= other.MinX() && first.MinY() <= other.MaxY() &&
           first.MaxY() >= other.MinY();
}

Vec3f RayToPlane(Vec3f point, Vec3f direct, Vec3f planeNormal, Vec3f planePoint)
{
    const Vec3f direction = Normalised(direct);
    // The plane's normal may have any length, since it appears above and below the division. From
    // (0,5,0) straight down to the ground the factor is -5 / -1 = 5, which ends at zero.
    return point + direction * (Dot(planeNormal, planePoint - point) / Dot(planeNormal, direction));
}

Vec3f LineToLine(Vec3f lineAStart, Vec3f lineAEnd, Vec3f lineBStart, Vec3f lineBEnd)
{
    const Vec3f a = lineAEnd - lineAStart;
    const Vec3f b = lineBEnd - lineBStart;
    if ((a.x == 0 && b.x == 0) || (a.z == 0 && b.z == 0))
        return {};
    // A line with no extent in x has no finite slope here; the two branches below then use only
    // the other line's numbers.
    const float slopeA = a.z / a.x;
    const float slopeB = b.z / b.x;
    const float heightA = lineAStart.z - lineAStart.x * slopeA;
    const float heightB = lineBStart.z - lineBStart.x * slopeB;
    if (a.x == 0)
        return {lineAStart.x, 0, heightB + slopeB * lineAStart.x};
    if (b.x == 0)
        return {lineBStart.x, 0, heightA + slopeA * lineBStart.x};
    // Slopes 1 and -1 with heights 0 and 4 give x = -4 / -2 = 2 and z = 4 - 2 = 2.
    const float x = (heightA - heightB) / (slopeB - slopeA);
    return {x, 0, heightB + slopeB * x};
}

bool IsInPlane(std::span<const Vec3f> vecs, Vec3f pos)
{
    float sum = 0;
    for (size_t i = 0; i < vecs.size(); i++)
    {
        const Vec3f from = Normalised(vecs[i] - pos);
        const Vec3f to = Normalised(vecs[(i + 1) % vecs.size()] - pos);
        // Seen from inside, the edges fill the whole circle: four times 90 from the centre of a
        // square. The clamp keeps a rounded product such as 1.0000001 from turning acos into no
        // number.
        sum += std::acos(std::clamp(Dot(from, to), -1.0f, 1.0f)) * radiansToDegrees;
    }
    return std::abs(sum - 360) < 0.1f;
}

bool IsPointInPolygon(std::span<const Vec2f> vertexs, Vec2f p)
{
    return IsInPolygon(vertexs, p);
}

bool IsPointInPolygon(std::span<const Vec2i> vertexs, Vec2f p)
{
    return IsInPolygon(vertexs, p);
}

}
