#pragma once

#include "engine/view/renderers/LineRenderer.h"

// A line along the way that its object came. It starts at the object and is gone when that is switched off.
class TrailRenderer : public LineRenderer
{
public:
    static const FieldTable& Fields();

    float time = 0.25f;
    float minDistance = 0.1f;

    // Call it after a jump, which would else leave a streak.
    void Clear();

    void OnLateUpdate() override;
    void OnDisable() override;

private:
    std::vector<double> times; // at which each point was passed
};
