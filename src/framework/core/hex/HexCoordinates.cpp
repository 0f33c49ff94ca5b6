/*
 * Converts cells between offset pairs, world positions and coordinates whose columns mirror about
 * x = 0, and counts the steps between cells. The arithmetic is written for Row layouts; Column
 * layouts swap the two axes on the way in and again on the way out. On maps that go round, the
 * constructor folds x back when asked to, and ToPosition folds it in any case.
 */
#include "framework/core/hex/HexCoordinates.h"

#include "engine/base/maths/Rounding.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace Qel {

namespace {

int32_t Wrapped(int32_t x, int32_t z, const HexMetrics& metrics)
{
    if (!metrics.Wrapping())
        return x;
    const int32_t column = x + z / 2;
    // One lap at most is added or taken off: with wrapSize 10, column -1 becomes 9, but -11
    // becomes -1 and stays outside.
    return column < 0 ? x + metrics.wrapSize : column >= metrics.wrapSize ? x - metrics.wrapSize : x;
}

}

HexCoordinates::HexCoordinates(int32_t x, int32_t z, const HexMetrics& metrics, Wrap wrap)
    : x(wrap == Wrap::Yes ? Wrapped(x, z, metrics) : x), z(z), metrics(&metrics)
{
}

HexCoordinates HexCoordinates::FromOffset(Vec2i offset, const HexMetrics& metrics)
{
    if (metrics.mode == HexMode::Column)
        std::swap(offset.x, offset.y);
    return {offset.x, offset.y - std::abs(offset.x) / 2, metrics, Wrap::No};
}

HexCoordinates HexCoordinates::FromPosition(Vec3f position, const HexMetrics& metrics)
{
    if (metrics.mode == HexMode::Column)
        std::swap(position.x, position.z);
    const float x = position.x / (1.5f * metrics.OuterRadius());
    const float z = position.z / metrics.InnerDiameter() - std::abs(x) * 0.5f;
    const float y = -x - z;
    double wholeX = RoundEven(x);
    double wholeZ = RoundEven(z);
    const double wholeY = RoundEven(y);
    // The coordinate that was rounded furthest is rebuilt from the others, so that the sum is 0
    // again. If that is y, nothing changes here, since Y() is derived.
    if (wholeX + wholeY + wholeZ != 0)
    {
        const double errorX = std::abs(x - wholeX);
        const double errorY = std::abs(y - wholeY);
        const double errorZ = std::abs(z - wholeZ);
        if (errorX > errorZ && errorX > errorY)
            wholeX = -wholeY - wholeZ;
        else if (errorZ > errorY)
            wholeZ = -wholeX - wholeY;
    }
    return {TruncToInt32(wholeX), TruncToInt32(wholeZ), metrics, Wrap::Yes};
}

Vec3i HexCoordinates::ToOffset() const
{
    const int32_t row = z + std::abs(x) / 2;
    return metrics->mode == HexMode::Column ? Vec3i{row, 0, x} : Vec3i{x, 0, row};
}

Vec3f HexCoordinates::ToPosition() const
{
    const float column = static_cast<float>(Wrapped(x, z, *metrics));
    const float half = column * 0.5f;
    const float along = ((x < 0 ? -half : half) + static_cast<float>(z)) * metrics->InnerDiameter();
    const float across = metrics->OuterRadius() * 1.5f * column;
    return metrics->mode == HexMode::Column ? Vec3f{along, 0, across} : Vec3f{across, 0, along};
}

int32_t HexCoordinates::DistanceTo(HexCoordinates other) const
{
    // Layouts are compared by address, so an equal copy counts as a different one.
    if (metrics != other.metrics)
        return 0;
    const auto columns = [&](int32_t otherX) {
        return std::abs(x - otherX) + std::abs(Y() - (-otherX - other.z));
    };
    int32_t distance = columns(other.x);
    // The other cell is also tried one lap to each side: with wrapSize 10, x 0 and x 9 in the same
    // z give 18, 38 and 2, hence 1 step.
    if (metrics->Wrapping())
        distance =
            std::min({distance, columns(other.x + metrics->wrapSize), columns(other.x - metrics->wrapSize)});
    return (distance + std::abs(z - other.z)) / 2;
}

}
