#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Transforms.h"
#include "engine/tree/Component.h"

#include <optional>

// A box that rays can meet, in its object's own space: it moves, turns and grows with the object.
class Collider : public Component
{
public:
    static const FieldTable& Fields();

    Vec3f centre;
    Vec3f size = {1, 1, 1};

    // How far along the ray it is entered, in lengths of its direction. None when the ray misses it or begins
    // inside.
    std::optional<float> Meet(const Ray& ray) const;

    // The first active one on the way of the ray, or none.
    static Collider* Nearest(const Ray& ray);

    // The first active one on one of the layers (a bit for each) that a sphere touches on its way. Those that
    // it touches already at the start do not count.
    static Collider* SphereCast(Vec3f from, Vec3f to, float radius, int32_t layers);

    void OnEnable() override;
    void OnDisable() override;
};
