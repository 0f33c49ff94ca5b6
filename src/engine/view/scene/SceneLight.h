#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Color.h"
#include "engine/tree/Component.h"

// colour x (ambient + sun x max(0, normal . direction)), each channel cut at 1; then fading into the horizon.
struct Light
{
    static const FieldTable& Fields();

    Color ambient = {0.50f, 0.47f, 0.66f, 1};
    Color sun = {0.74f, 0.67f, 0.46f, 1};
    Vec3f direction = {-0.60f, 0.74f, -0.30f}; // towards the sun
    Color horizon = FromHex(0xFFC47C);
    // Distances from the camera at which the fading begins and is complete; the same for none.
    float fadeStart = 0;
    float fadeEnd = 0;
};

// The light of the scene; the last one that became active counts. Without any, the day of the battlefield.
class SceneLight : public Component
{
public:
    static const FieldTable& Fields();

    Light light;

    void OnEnable() override;
    void OnDisable() override;

    static Light Current();
};
