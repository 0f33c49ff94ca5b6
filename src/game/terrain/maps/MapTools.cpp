/*
 * Supplies the geometry of the layouts, on the ground plane of x and z with turns about y, and a
 * spreader of random points. To join two pieces, CanLink picks corners, Insect finds where their
 * circles cross, Angle measures the turn and Transform applies it, in that order. FindLatest,
 * FindLatestPoint and Collide serve the pulling of dropped pieces. AutoFindNode stands apart: it
 * works on grid cells and seeds a generator of its own.
 */
#include "game/terrain/maps/MapTools.h"

#include "engine/base/maths/Rounding.h"
#include "framework/core/hex/HexCube.h"
#include "game/mapdata/grids/XYMap.h"

#include <algorithm>
#include <cmath>

namespace Qel::MapTools {

// node is declared before axis and so is filled first, which lets its size be read here. Four
// corners give 3 axes; the max keeps an empty outline at 0 instead of wrapping round.
MapUnit::MapUnit(std::vector<Vec3f> n) : node(std::move(n)), axis(std::max<size_t>(node.size(), 1) - 1)
{
}

// The result lives in the unit, and the next call overwrites it.
const std::vector<Vec3f>& MapUnit::GetAxis(Quat rotation)
{
    for (size_t k = 0; k < axis.size(); k++)
    {
        const Vec3f normal = Cross(node[k], node[k + 1]);
        const float length = Length(normal);
        // Corners in line with the origin span no plane, and get a zero vector instead of a
        // division by almost nothing.
        axis[k] = length > 1e-5f ? rotation * (normal / length) : Vec3f{};
    }
    return axis;
}

void MapGroup::Switch()
{
    // Later calls must not swap again, or the frozen units would be exchanged for those added
    // since.
    if (!std::exchange(inited, true))
        units.swap(unitList);
}

const MapUnit& MapGroup::Find(int32_t index) const
{
    if (index < 0 || index >= Size())
        throw std::out_of_range("Index error");
    return units[size_t(index)];
}

std::vector<Vec2i> AutoFindNode(int32_t x, int32_t y, Vec2i start, int32_t maxNode, int32_t findDistance,
                                int32_t prohibitDistance, int32_t random)
{
    SeededRandom generator(random);
    ::Framework::Scripts::MapData::XYMap<bool> taken(x, y);
    taken.Set(start, true, true);
    // Neighbours of a border cell can lie off the grid. They count as free and are not read.
    const auto isTaken = [&taken](Vec2i cell) { return taken.In(cell, true) && taken.Get(cell, true); };

    std::vector<Vec2i> points = {start};
    // The list is also the queue: it grows while it is walked, hence the index. It ends because
    // each accepted cell is a new one of a finite grid.
    for (size_t next = 0; next < points.size(); next++)
        for (const Vec2i cell : FindNode(points[next], findDistance, prohibitDistance, maxNode, generator))
            if (taken.In(cell, true) && !isTaken(cell) &&
                std::ranges::none_of(HexCube::DistanceRange(cell, prohibitDistance), isTaken))
            {
                taken.Set(cell, true, true);
                points.push_back(cell);
            }
    return points;
}

std::vector<Vec2i> FindNode(Vec2i node, int32_t max, int32_t min, int32_t num, SeededRandom& r)
{
    std::vector<Vec2i> cells;
    for (int32_t i = 0; i < num; i++)
        cells.push_back(RandomNode(node, max, min, r));
    return cells;
}

Vec2i RandomNode(Vec2i node, int32_t max, int32_t min, SeededRandom& r)
{
    if (min > max)
        throw std::invalid_argument("The least distance is above the greatest");
    const auto offset = [&] {
        // A cell takes four draws: size and side for the column, then for the row.
        const int32_t size = r.Next(min, max);
        return r.Next(0, 2) == 0 ? -size : size;
    };
    const int32_t dx = offset();
    return {node.x + dx, node.y + offset()};
}

Link CanLink(const MapBlock& first, const MapUnit& second)
{
    // Starting j at 1 loses no distance: the pair (2, 0) is as long as (0, 2), which comes up
    // first.
    for (size_t i = 0; i < second.node.size(); i++)
        for (size_t j = 1; j < second.node.size(); j++)
            if (const float d = Distance(second.node[i], second.node[j]);
                i != j && first.min < d && d < first.max)
                return {d, int32_t(i), int32_t(j)};
    return {};
}

Vec3f Insect(uint8_t quadrant, Vec3f point1, float r1, Vec3f point2, float r2)
{
    const double d = Distance(point1, point2);
    // Circles that only touch, or share a centre, are refused too, so d is above 0 in the
    // divisions below.
    if (!(r1 + r2 > d && d > std::abs(r1 - r2)))
        return {};
    const double a = (double(r1) * r1 - double(r2) * r2 + d * d) / (2 * d);
    const double h = std::sqrt(double(r1) * r1 - a * a);
    const double alongX = (point2.x - point1.x) / d;
    const double alongZ = (point2.z - point1.z) / d;
    const auto crossing = [&](double aside) {
        return Vec3f{float(TruncToInt32(point1.x + a * alongX - aside * alongZ)), 0,
                     float(TruncToInt32(point1.z + a * alongZ + aside * alongX))};
    };
    // With centres (0, 0, 0) and (6, 0, 0) and both radii 5, a is 3 and h is 4, so the crossings
    // are (3, 0, 4) and (3, 0, -4). LT takes the first, LB the second.
    const Vec3f one = crossing(h);
    const Vec3f other = crossing(-h);
    switch (quadrant)
    {
    case Quadrant::LT:
        return one.z > other.z || one.x > other.x ? one : other;
    case Quadrant::RT:
        return one.z > other.z || one.x < other.x ? one : other;
    case Quadrant::LB:
        return one.z < other.z || one.x > other.x ? one : other;
    case Quadrant::RB:
        return one.z < other.z || one.x < other.x ? one : other;
    default:
        return one;
    }
}

float Angle(Vec3f link, Vec3f source, Vec3f target)
{
    const Vec3f from = link - source;
    const Vec3f to = link - target;
    const float lengths = std::sqrt(Dot(from, from) * Dot(to, to));
    // The clamp is for rounding: a cosine just above 1 would make acos return NaN. The result has
    // no sign and lies between 0 and 180.
    return lengths < 1e-15f ? 0 : std::acos(std::clamp(Dot(from, to) / lengths, -1.0f, 1.0f)) * 57.29578f;
}

void Transform(MapIndex& mapIndex, Vec3f parentLink, Vec3f link, float angle)
{
    // The origin is set so that the turned corner lands on parentLink. For parentLink (10, 0, 0),
    // link (2, 0, 0) and 180 degrees it is (12, 0, 0), and the corner falls back on 10.
    mapIndex.Position = RotateRound(parentLink - link, parentLink, {0, 1, 0}, angle);
    mapIndex.Angle = angle;
    mapIndex.Rotation = AboutAxis(angle, {0, 1, 0});
}

Vec3f RotateRound(Vec3f position, Vec3f center, Vec3f axis, float angle)
{
    return center + AboutAxis(angle, axis) * (position - center);
}

uint8_t UpdateQuadrant(uint8_t quadrant, Vec3f tNode)
{
    if (tNode.x == 0 || tNode.z == 0)
        return 0;
    if (tNode.z > 0)
        return quadrant & (tNode.x > 0 ? Quadrant::LT : Quadrant::RT);
    return quadrant & (tNode.x > 0 ? Quadrant::LB : Quadrant::RB);
}

bool C(Vec3f point1, float r1, Vec3f point2, float r2)
{
    return r1 + r2 >= Distance(point1, point2);
}

const MapIndex& FindLatest(std::span<const MapIndex> r, int32_t index)
{
    const Vec3f place = r[size_t(index)].Position;
    // Index 0 has no predecessor and is compared with itself, since an empty range would leave no
    // element to return.
    return *std::ranges::min_element(r.first(size_t(std::max(index, 1))), {}, [place](const MapIndex& piece) {
        return Distance(piece.Position, place);
    });
}

Vec3f FindLatestPoint(Vec3f center, std::span<const Vec3f> nodes)
{
    return nodes.empty()
               ? center
               : std::ranges::min(nodes, {}, [center](Vec3f node) { return Distance(node, center); });
}

bool IsPointInPolygon(Vec3f point, std::span<const Vec3f> polygon)
{
    bool inside = false;
    for (size_t k = 0; k < polygon.size(); k++)
    {
        const Vec3f from = polygon[(k + polygon.size() - 1) % polygon.size()];
        const Vec3f to = polygon[k];
        // Counts the edges that a ray towards +x crosses; an odd count is inside. The first test
        // also skips level edges, which would divide by zero, and counts a corner shared by two
        // edges once when the ray passes through it.
        if ((from.z > point.z) != (to.z > point.z) &&
            point.x - to.x < (from.x - to.x) * (point.z - to.z) / (from.z - to.z))
            inside = !inside;
    }
    return inside;
}

bool Collide(const MapIndex& first, const MapIndex& second)
{
    return std::ranges::any_of(first.node,
                               [&](Vec3f corner) { return IsPointInPolygon(corner, second.node); });
}

bool Overlaps(Vec3f axis, std::span<const Vec3f> firstNodes, std::span<const Vec3f> secondNodes)
{
    if (firstNodes.empty() || secondNodes.empty())
        return false;
    const auto shadow = [axis](Vec3f node) { return Dot(node, axis); };
    const auto [low1, high1] = std::ranges::minmax(firstNodes, {}, shadow);
    const auto [low2, high2] = std::ranges::minmax(secondNodes, {}, shadow);
    // The shadow that reaches higher must begin below the other's top. For 0 to 3 against 2 to 5,
    // 3 > 2 holds; against 3 to 5, 3 > 3 fails.
    return shadow(high1) > shadow(high2) ? shadow(high2) > shadow(low1) : shadow(high1) > shadow(low2);
}

}
