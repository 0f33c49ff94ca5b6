/*
 * Turns world positions into whole cube cells and answers questions about steps from one table of
 * twelve directions. FromPosition undoes the layout's origin, size and orientation and leaves the
 * fractions to HexRound. Direction, Scale and both lookups share the table, so its order fixes the
 * numbers that they take and return.
 */
#include "framework/core/hex/HexCube.h"

#include "engine/base/maths/Rounding.h"
#include "engine/base/text/Format.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <stdexcept>

namespace Qel {

namespace {

constexpr HexCube directions[12] = {{1, -1}, {1, 0},  {0, 1}, {-1, 1}, {-1, 0}, {0, -1},
                                    {1, -2}, {2, -1}, {1, 1}, {-1, 2}, {-2, 1}, {-1, -1}};

}

std::string HexCube::ToString() const
{
    return Format("({0}, {1}, {2})", q, r, s());
}

void HexCube::RefuseMissing()
{
    // Layout() comes here when its pointer is null, so converting a default-constructed cell
    // throws.
    throw std::logic_error("A missing cell has no place");
}

HexCube HexCube::FromPosition(Vec3f position, const HexMetrics& metrics)
{
    const HexOrientation& o = metrics.Orientation();
    const float x = (position.x - metrics.origin.x) / metrics.size.x;
    const float z = (position.z - metrics.origin.y) / metrics.size.y;
    const double q = o.b0 * x + o.b1 * z;
    const double r = o.b2 * x + o.b3 * z;
    return HexRound(q, r, -q - r, metrics);
}

HexCube HexCube::HexRound(double q, double r, double s, const HexMetrics& metrics)
{
    // The sum needs no test: if it is 0 already, the rebuilt value equals the rounded one. 1.4,
    // 0.3, -1.7 round to 1, 0, -2, and q becomes 2.
    double wholeQ = RoundEven(q);
    double wholeR = RoundEven(r);
    const double wholeS = RoundEven(s);
    const double errorQ = std::abs(wholeQ - q);
    const double errorR = std::abs(wholeR - r);
    const double errorS = std::abs(wholeS - s);
    // The coordinate with the largest error follows from the two others.
    if (errorQ > errorR && errorQ > errorS)
        wholeQ = -wholeR - wholeS;
    else if (errorR > errorS)
        wholeR = -wholeQ - wholeS;
    return {TruncToInt32(wholeQ), TruncToInt32(wholeR), metrics};
}

HexCube HexCube::Direction(int32_t direction)
{
    // Unchecked, so the number must be 0 to 11.
    return directions[direction];
}

HexCube HexCube::Scale(int32_t direction, int32_t distance, const HexMetrics& metrics)
{
    const HexCube step = Direction(direction);
    const int32_t steps = std::max(distance, 0);
    return {step.q * steps, step.r * steps, metrics};
}

float HexCube::Distance(HexCube a, HexCube b)
{
    // The three differences add up to 0, so the sum of their sizes is even and halves exactly: for
    // (0, 0) and (2, -1) it is 4, hence 2 steps.
    return static_cast<float>((std::abs(a.q - b.q) + std::abs(a.r - b.r) + std::abs(a.s() - b.s())) / 2);
}

uint8_t HexCube::ToDirection(HexCube source, HexCube target)
{
    const int32_t direction = ToDirectionAll(source, target);
    if (direction < 0)
        throw std::logic_error("Direction error");
    return static_cast<uint8_t>(direction);
}

int32_t HexCube::ToDirectionAll(HexCube source, HexCube target)
{
    // Only q and r are compared; operator== would compare the layouts too, and the table's cells
    // carry the default one.
    const Vec2i step = target.ToVector2() - source.ToVector2();
    const auto found = std::ranges::find(directions, step, &HexCube::ToVector2);
    return found == std::end(directions) ? -1 : static_cast<int32_t>(found - directions);
}

}
