#pragma once

#include "framework/core/hex/HexDirections.h"
#include "framework/core/hex/HexMetrics.h"

#include <array>
#include <span>
#include <string>
#include <vector>

namespace Qel {

// A cell in cube coordinates, where q + r + s is 0, bound to a layout. A plain Vec2i means an offset pair
// (column, row) throughout.
class HexCube
{
public:
    // No cell: it exists nowhere.
    constexpr HexCube() = default;
    constexpr HexCube(int32_t q, int32_t r, const HexMetrics& metrics = HexMetrics::Default)
        : q(q), r(r), metrics(&metrics)
    {
    }

    int32_t q = 0;
    int32_t r = 0;

    constexpr int32_t s() const { return -q - r; }
    constexpr const HexMetrics* Metrics() const { return metrics; }
    constexpr bool IsExist() const { return metrics != nullptr; }
    constexpr Vec2i ToOffset() const { return Layout().CubeToOffset({q, r}); }
    // The pair (q, r).
    constexpr Vec2i ToVector2() const { return {q, r}; }
    constexpr Vec3f ToPosition() const { return Layout().CubeToPosition({q, r}); }
    std::string ToString() const;
    constexpr void Move(HexCube cube)
    {
        q += cube.q;
        r += cube.r;
    }

    friend constexpr bool operator==(HexCube, HexCube) = default;

    static constexpr HexCube FromOffset(Vec2i offset, const HexMetrics& metrics = HexMetrics::Default)
    {
        return FromCube(metrics.OffsetToCube(offset), metrics);
    }
    static constexpr HexCube FromCube(Vec2i cube, const HexMetrics& metrics = HexMetrics::Default)
    {
        return {cube.x, cube.y, metrics};
    }
    static HexCube FromPosition(Vec3f position, const HexMetrics& metrics = HexMetrics::Default);
    static HexCube HexRound(double q, double r, double s, const HexMetrics& metrics = HexMetrics::Default);

    // Both keep the target's layout.
    static constexpr HexCube AddOffset(HexCube target, HexCube other)
    {
        target.Move(other);
        return target;
    }
    static constexpr HexCube RemoveOffset(HexCube target, HexCube other)
    {
        target.Move({-other.q, -other.r});
        return target;
    }

    // Directions 0 to 5 are the neighbours as HexDirectionRow and HexDirectionColumn number them, 6 to 11 the
    // diagonal cells: 6 lies between 5 and 0.
    static HexCube Direction(int32_t direction);
    static HexCube Neighbor(HexCube hex, int32_t direction) { return AddOffset(hex, Direction(direction)); }
    // So many steps from (0, 0); no steps below 1.
    static HexCube Scale(int32_t direction, int32_t distance,
                         const HexMetrics& metrics = HexMetrics::Default);
    // In steps.
    static float Distance(HexCube a, HexCube b);
    // Throws std::logic_error when the target is neither a neighbour nor a diagonal cell.
    static uint8_t ToDirection(HexCube source, HexCube target);
    // -1 when it is neither.
    static int32_t ToDirectionAll(HexCube source, HexCube target);

    // The step from a cell in a grid with even offsets.
    static constexpr Vec2i WithDirection(Vec2i offset, HexDirectionRow direction)
    {
        return HexDirectionExtensions::EVENQ[offset.x & 1][static_cast<size_t>(direction)];
    }
    static constexpr Vec2i WithDirection(Vec2i offset, HexDirectionRowColumn direction)
    {
        return HexDirectionExtensions::EVENQ[2 + (offset.x & 1)][static_cast<size_t>(direction)];
    }
    static constexpr Vec2i WithDirection(Vec2i offset, HexDirectionColumn direction)
    {
        return HexDirectionExtensions::EVENR[offset.y & 1][static_cast<size_t>(direction)];
    }
    static constexpr Vec2i WithDirection(Vec2i offset, HexDirectionColumnRow direction)
    {
        return HexDirectionExtensions::EVENR[2 + (offset.y & 1)][static_cast<size_t>(direction)];
    }
    // The step from a cell in an even column.
    static constexpr Vec2i WithDirectionDouble(HexDirectionRowDouble direction)
    {
        const auto number = static_cast<size_t>(direction);
        return HexDirectionExtensions::EVENQ[number / 6 * 2][number % 6];
    }
    template <class AnyDirection>
    static constexpr Vec2i AddDirection(Vec2i offset, AnyDirection direction)
    {
        return offset + WithDirection(offset, direction);
    }
    static constexpr Vec2i GetPoint(Vec2i source, HexDirectionRow direction)
    {
        return AddDirection(source, direction);
    }

    // The six neighbours by direction.
    static std::array<Vec2i, 6> BaseRange(Vec2i centre, const HexMetrics& metrics = HexMetrics::Default);
    // All cells up to the distance, the centre included, by rising q, then r.
    static std::vector<Vec2i> DistanceRange(Vec2i centre, int32_t distance,
                                            const HexMetrics& metrics = HexMetrics::Default);
    // The same into a list that is used again and again.
    static void DistanceRange(std::vector<Vec2i>& cells, Vec2i centre, int32_t distance,
                              const HexMetrics& metrics = HexMetrics::Default);
    // The cells at exactly the distance, from direction 4 on.
    static std::vector<Vec2i> DistanceRing(Vec2i centre, int32_t distance,
                                           const HexMetrics& metrics = HexMetrics::Default);

    // Moves positions so that the offset (0, 0) comes to lie on o; RemoveOffset moves them back.
    static Vec2i AddOffset(Vec2i o, Vec2i position, const HexMetrics& metrics = HexMetrics::Default);
    static Vec2i RemoveOffset(Vec2i o, Vec2i position, const HexMetrics& metrics = HexMetrics::Default);
    // Turns positions about o by whole sixths; the rest of the angle is dropped. Positive turns +z towards
    // +x.
    static Vec2i Rotate(Vec2i o, Vec2i position, int32_t angle,
                        const HexMetrics& metrics = HexMetrics::Default);

    static std::vector<Vec2i> AddOffset(Vec2i o, std::span<const Vec2i> positions,
                                        const HexMetrics& metrics = HexMetrics::Default);
    static std::vector<Vec2i> RemoveOffset(Vec2i o, std::span<const Vec2i> positions,
                                           const HexMetrics& metrics = HexMetrics::Default);
    static std::vector<Vec2i> Rotate(Vec2i o, std::span<const Vec2i> positions, int32_t angle,
                                     const HexMetrics& metrics = HexMetrics::Default);

private:
    constexpr const HexMetrics& Layout() const
    {
        if (!metrics)
            RefuseMissing();
        return *metrics;
    }
    [[noreturn]] static void RefuseMissing();

    const HexMetrics* metrics = nullptr;
};

}
