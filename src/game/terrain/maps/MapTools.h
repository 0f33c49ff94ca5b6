#pragma once

#include "engine/base/maths/Quat.h"
#include "engine/base/maths/Random.h"

#include <span>
#include <vector>

// Random layouts of maps, and the geometry they need. The order of the draws is part of each layout: a seed
// gives the same map on every machine. Any thread.
namespace Qel::MapTools {

// The outline of a piece, round its own origin.
struct MapUnit
{
    explicit MapUnit(std::vector<Vec3f> n);

    // For each pair of neighbouring corners but the closing one, the normal of their plane with the origin.
    const std::vector<Vec3f>& GetAxis(Quat rotation);

    std::vector<Vec3f> node;
    std::vector<Vec3f> axis;
};

// The outlines that a layout chooses from.
class MapGroup
{
public:
    void Add(MapUnit unit) { unitList.push_back(std::move(unit)); }
    // Freezes the set: what is added later does not count.
    void Switch();
    int32_t Size() const { return int32_t(units.size()); }
    // Throws std::out_of_range.
    const MapUnit& Find(int32_t index) const;

private:
    bool inited = false;
    std::vector<MapUnit> unitList;
    std::vector<MapUnit> units;
};

// A placed piece.
struct MapIndex
{
    int32_t Index = 0; // of its unit
    Vec3f Position;
    Quat Rotation;
    float Angle = 0;
    std::vector<int32_t> link; // the corners that are taken
    std::vector<Vec3f> node;   // the placed corners; in the snap layout only
};

// A piece that hangs on its parent by one corner and waits for a partner.
struct MapBlock
{
    int32_t index = 0;
    Vec3f parentLink;
    int32_t linkIndex = 0;
    int32_t sourceIndex = 0;
    float min = 0; // the partner's two corners are further apart than this, and nearer than max
    float max = 0;
};

namespace Quadrant {
constexpr uint8_t LT = 1; // +x, +z
constexpr uint8_t RT = 2; // -x, +z
constexpr uint8_t LB = 4; // +x, -z
constexpr uint8_t RB = 8; // -x, -z
}

// Spreads points from the start over a centred grid of x by y cells until there is no room left, so that no
// two are within prohibitDistance. Each point draws maxNode candidates. The start comes first.
std::vector<Vec2i> AutoFindNode(int32_t x, int32_t y, Vec2i start, int32_t maxNode, int32_t findDistance,
                                int32_t prohibitDistance, int32_t random);
std::vector<Vec2i> FindNode(Vec2i node, int32_t max, int32_t min, int32_t num, SeededRandom& r);
// Column and row each differ by [min, max), to either side.
Vec2i RandomNode(Vec2i node, int32_t max, int32_t min, SeededRandom& r);

// The snap layout: each piece is dropped at random and pulled against the nearest earlier one.
std::vector<MapIndex> Random2(MapGroup& group, int32_t number, SeededRandom& random);
void GenerateMap2(const MapGroup& group, SeededRandom& random, uint8_t quadrant, std::span<MapIndex> r,
                  int32_t index);

// The growth layout: pieces sprout from the corners of earlier ones, one in each quadrant at a time. Fewer
// than asked for when no piece is left to expand.
std::vector<MapIndex> Random(MapGroup& group, int32_t number, SeededRandom& random);
// Expands one piece; -1 makes the root first. New pieces are appended, up to `number` in all, and counted.
int32_t GenerateMap(const MapGroup& group, SeededRandom& random, uint8_t quadrant, std::vector<MapIndex>& r,
                    int32_t index, std::vector<MapBlock>& canLinkList, int32_t number);
// Turns the waiting piece and the new one so that they meet; false if the new one has no corners that fit.
bool LinkMap(const MapGroup& group, std::span<MapIndex> r, const MapBlock& block, MapIndex& currentIndex,
             const MapUnit& currentUnit, uint8_t q, Vec3f tNode);
MapBlock MakeBlock(Vec3f tNode, int32_t linkIndex, int32_t sourceIndex, int32_t index, float distance);

struct Link
{
    float distance = 0;
    int32_t link = -1;
    int32_t target = -1;
};

// The first pair of corners whose distance the block accepts.
Link CanLink(const MapBlock& first, const MapUnit& second);

using ::Distance;
// Where two circles on the ground cross, in whole numbers, on the side of the quadrant; zero if they don't.
Vec3f Insect(uint8_t quadrant, Vec3f point1, float r1, Vec3f point2, float r2);
// Degrees at `link` between the ways to the other two.
float Angle(Vec3f link, Vec3f source, Vec3f target);
// Puts the piece's own corner `link` on parentLink and turns it about that.
void Transform(MapIndex& mapIndex, Vec3f parentLink, Vec3f link, float angle);
Vec3f RotateRound(Vec3f position, Vec3f center, Vec3f axis, float angle);
// The point's quadrant if the mask allows it, else 0. The axes belong to none.
uint8_t UpdateQuadrant(uint8_t quadrant, Vec3f tNode);
// Whether two spheres touch.
bool C(Vec3f point1, float r1, Vec3f point2, float r2);
// The nearest of the pieces before that one; of equals the first.
const MapIndex& FindLatest(std::span<const MapIndex> r, int32_t index);
Vec3f FindLatestPoint(Vec3f center, std::span<const Vec3f> nodes);
// On the ground.
bool IsPointInPolygon(Vec3f point, std::span<const Vec3f> polygon);
// Whether a corner of the first lies in the second.
bool Collide(const MapIndex& first, const MapIndex& second);
// Whether their shadows on the axis share more than a point.
bool Overlaps(Vec3f axis, std::span<const Vec3f> firstNodes, std::span<const Vec3f> secondNodes);

}
