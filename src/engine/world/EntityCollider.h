#pragma once

#include "engine/base/maths/Vectors.h"

#include <cstdint>

enum class ColliderType : uint8_t
{
    None = 0,
    Sphere = 1,
    Capsule = 2,
    Box = 5
};

// The record that lets queries hit an entity. The shape moves and turns with the entity's
// LocalTransform, whose scale it ignores. The default one has no shape, and nothing hits it.
struct EntityCollider
{
    ColliderType type = ColliderType::None;
    Vec3f centre = {};
    Vec3f size = {}; // a box's full edge lengths; y is also the length of a capsule's axis
    float radius = 0;

    static constexpr EntityCollider Box(Vec3f centre, Vec3f size)
    {
        return {ColliderType::Box, centre, size};
    }
    static constexpr EntityCollider Sphere(Vec3f centre, float radius)
    {
        return {ColliderType::Sphere, centre, {}, radius};
    }
    // Around the line from the entity's position up to the height.
    static constexpr EntityCollider Capsule(float height, float radius)
    {
        return {ColliderType::Capsule, {0, height / 2, 0}, {0, height, 0}, radius};
    }
};
