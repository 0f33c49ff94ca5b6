#pragma once

#include "tests/support/TestControl.h"

// A player's figure in the arena, or a box: the three sync views, the data slot "score" and one remote call.
class Walker final : public TestControl
{
public:
    static const FieldTable& Fields();
    static const Qel::Corvane::Logic::MessageCache& Messages();

    // Both are for its agent.
    void WalkTo(Vec3f place) { goal = {std::round(place.x), 0, std::round(place.z)}; }
    void Wave();

    void OnInitSync(NetworkEsse& object) override;
    void OnUpdate() override;

    bool isBox = false;
    int waves = 0; // that this client has seen

private:
    std::optional<Vec3f> goal;
};
