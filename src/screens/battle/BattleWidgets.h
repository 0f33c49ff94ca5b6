#pragma once

#include "engine/view/ui/graphics/Graphic.h"
#include "framework/ui/sizes/NodeSize.h"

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

// Keeps the build menu, whose parent is pinned to a building, on the screen: it hangs below the building, or
// stands above it where there is no room, and stays inside the left and right edges.
class MenuPlace final : public Component
{
public:
    static const FieldTable& Fields();

    void OnLateUpdate() override;

private:
    float below = 0;
    float above = 0;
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
