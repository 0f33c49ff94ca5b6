#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Vectors.h"
#include "engine/tree/Component.h"

// The gravity of a scene, for aiming throws. Nothing falls by itself.
class Gravity : public Component
{
public:
    static const FieldTable& Fields();
    static constexpr Vec3f standard = {0, -9.8f, 0};

    Vec3f vector = standard;

    // That of the component that became active last, else the standard.
    static Vec3f Current();

    void OnEnable() override;
};
