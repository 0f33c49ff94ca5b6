/*
 * Collects coloured lines during a frame and turns them into thin quads that face the camera. The
 * Add functions and AddBox fill one list, which empties itself when it is first used in a new
 * frame, so Show has to run in the same frame as the adding.
 */
#include "engine/view/effects/DebugLines.h"

#include "engine/base/Clock.h"
#include "engine/view/scene/SceneView.h"

namespace DebugLines {

namespace {

struct Line
{
    Vec3f from;
    Vec3f to;
    uint32_t color;
};

Color usualColor;

std::vector<Line>& LinesOfThisFrame()
{
    static std::vector<Line> lines;
    static int64_t frame = 0;
    if (std::exchange(frame, Clock::FrameNumber()) != Clock::FrameNumber())
        lines.clear();
    return lines;
}

}

void SetColor(Color color)
{
    usualColor = color;
}

void Add(Vec3f from, Vec3f to)
{
    Add(from, to, usualColor);
}

void Add(Vec3f from, Vec3f to, Color color)
{
    LinesOfThisFrame().push_back({from, to, PackColor(color)});
}

void AddBox(Vec3f centre, Vec3f size)
{
    const auto corner = [&](int bits) {
        return centre - size / 2 + Vec3f{bits & 1 ? size.x : 0, bits & 2 ? size.y : 0, bits & 4 ? size.z : 0};
    };
    // Joins each corner to those with one more bit set, so the 12 edges come once each: corner 0
    // goes to 1, 2 and 4, corner 7 to none.
    for (int bits = 0; bits < 8; bits++)
        for (const int axis : {1, 2, 4})
            if (!(bits & axis))
                Add(corner(bits), corner(bits | axis));
}

void Show(SceneView& view)
{
    constexpr float halfWidth = 0.015f;
    constexpr int lastQueue = 4000;
    std::vector<LooseVertex> corners;
    for (const Line& line : LinesOfThisFrame())
    {
        // At right angles to the line and to the view of its start, so the quad turns its full
        // width of 0.03 to the camera.
        const Vec3f aside =
            Normalised(Cross(line.from - view.lens.position, line.to - line.from)) * halfWidth;
        for (const Vec3f corner : {line.from - aside, line.from + aside, line.to + aside, line.to - aside})
            corners.push_back({corner, {}, line.color});
    }
    view.AddQuads(corners, {}, lastQueue);
}

}
