#pragma once

#include "framework/core/hex/HexMetrics.h"

namespace Qel {

// A cell in two coordinates whose columns are mirrored about x = 0; HexCube does not share its numbers.
class HexCoordinates
{
public:
    enum class Wrap
    {
        No,
        Yes // back onto a map that goes round
    };
    HexCoordinates() = default;
    HexCoordinates(int32_t x, int32_t z, const HexMetrics& metrics, Wrap wrap);

    static HexCoordinates FromOffset(Vec2i offset, const HexMetrics& metrics = HexMetrics::Default);
    static HexCoordinates FromPosition(Vec3f position, const HexMetrics& metrics = HexMetrics::Default);

    int32_t x = 0;
    int32_t z = 0;

    int32_t Y() const { return -x - z; }
    const HexMetrics* Metrics() const { return metrics; }
    Vec3i ToOffset() const;
    Vec3f ToPosition() const;
    // 0 between cells of different layouts.
    int32_t DistanceTo(HexCoordinates other) const;

private:
    const HexMetrics* metrics = &HexMetrics::Default;
};

}
