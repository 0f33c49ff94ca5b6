#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/tree/Component.h"

#include <vector>

class FieldTable;

// The root of a page: gives its box the size of the screen in canvas units and scales it to pixels, so that a
// world position below it is a point of the screen. Without a resolution one unit is one pixel.
class Canvas final : public Component
{
public:
    static const FieldTable& Fields();

    Vec2f Resolution() const { return resolution; }
    float Match() const { return match; }
    // 0 keeps the width of the resolution, 1 its height.
    void SetMatch(float value);

    // Pixels per canvas unit.
    float Scale() const { return scale; }
    // Of the whole screen, in canvas units.
    Vec2f Size() const;
    static float ScaleFor(Vec2f resolution, Vec2f screen, float match);

    // The active ones, the topmost last.
    static const std::vector<Canvas*>& All();

    void OnCreate() override { Refresh(); }
    void OnEnable() override;
    void OnDisable() override;

private:
    void Refresh();

    Vec2f resolution;
    float match = 0;
    int32_t order = 0;
    float scale = 1;
    Connection resized;
};
