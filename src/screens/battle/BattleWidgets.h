#pragma once

#include "engine/view/ui/graphics/Graphic.h"
#include "framework/ui/sizes/NodeSize.h"

class Rect;

namespace Qel {
class OverlayCover;
}

// A bent arrow from the middle of its box's lower edge to the middle of the upper one, which grows wider
// towards its head. It bends away from the ground, however the box is turned.
class AimArrow final : public Graphic
{
public:
    static const FieldTable& Fields();

protected:
    void Build(Shape& shape) override;
    bool IsOutdated() const override { return true; }

private:
    Color edgeColor;
};

// Keeps the build menu, whose parent is pinned to a building, on the screen and nearer to that building than
// to any other. It hangs from the ring round the building. Where there is no room, it stands on the
// building's plate, with the changes to the left and right of that. What is hidden counts as if it showed, so
// that the menu never jumps away from a press when the cards come.
class MenuPlace final : public Component
{
public:
    static const FieldTable& Fields();

    void OnLateUpdate() override;

private:
    std::vector<Ref<Qel::OverlayCover>> covers;
    Ref<Rect> changes;
    float below = 0;
    float above = 0;
    float changesHigh = 0;
    float changesLow = 0;
};

// Gives its box the screen without the margins. Screens wider than the canvas keep more free at the sides,
// for camera holes and thumbs.
class FrameSize final : public Qel::NodeSize
{
public:
    static const FieldTable& Fields();

protected:
    void OnRefresh(const Qel::ScreenShape& screen) override;
};
