#pragma once

#include "engine/base/maths/Random.h"
#include "game/skills/volleys/VolleyEngine.h"

// Parallel shots that scatter round the cast's position, in the same pattern at every cast of a skill.
class FallEngine final : public Qel::VolleyEngine
{
    void OnIgnition() override { random = SeededRandom(skill->angle); }
    void Launch(Item& item) override;

    Vec3f RandomP(int32_t range);

    SeededRandom random{0};
};
