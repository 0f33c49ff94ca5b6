#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Vectors.h"
#include "engine/tree/Component.h"

// Bodies only store their values for whoever asks. There is no simulation: they never move by themselves.
class Rigidbody : public Component
{
public:
    static const FieldTable& Fields();

    Vec3f velocity;
    Vec3f angularVelocity;
    bool isKinematic = false;
    bool useGravity = true;
    float drag = 0;
    bool freezeRotation = false;
};

class Rigidbody2D : public Component
{
public:
    static const FieldTable& Fields();

    Vec2f velocity;
    float angularVelocity = 0;
};
