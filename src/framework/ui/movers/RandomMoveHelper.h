#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Random.h"
#include "framework/ui/Beside.h"

class Animator;
class NavAgent;

namespace Qel {

// Wanders about a rectangle of the ground that begins at the world's origin.
class RandomMoveHelper : public Component
{
public:
    enum class RandomMoveStatus
    {
        None,
        Next,
        Move,
        Custom // somebody else steers it
    };

    static const FieldTable& Fields();

    void OnCreate() override { random = SeededRandom(randomSeed); }
    void OnUpdate() override;

    RandomMoveStatus status = RandomMoveStatus::None;

private:
    void SetRunning(bool running);

    int32_t x = 5;
    int32_t y = 5;
    int32_t randomSeed = 0;
    std::string run = "Run Forward";

    SeededRandom random = SeededRandom(0);
    Vec3f destination;
    Beside<NavAgent> agent;
    Beside<Animator> animator;
};

}
