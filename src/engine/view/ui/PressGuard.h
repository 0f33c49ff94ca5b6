#pragma once

#include "engine/base/Ref.h"
#include "engine/base/maths/Vectors.h"

#include <vector>

class PointerHandler;
class SceneObject;

// Finds the presses that the player can't have meant, since what they hit has only just appeared there.
class PressGuard
{
public:
    using Handlers = std::vector<Ref<PointerHandler>>;

    void HoldOff(SceneObject& appeared);
    // What lies topmost at the pixel, and who would take the press.
    bool IsMeant(Vec2f pixel, const SceneObject* top, const Handlers& takers);

    // Each press with all that lie there, and its release. After a flick nothing is hurried, or a list could
    // not be flicked on.
    void OnPress(Vec2f pixel, const Handlers& all);
    void OnRelease(Vec2f pixel);

private:
    struct Newcomer
    {
        Ref<SceneObject> object;
        double since = 0;
    };
    bool IsNew(const SceneObject* object);
    bool IsHurried(Vec2f pixel) const;

    std::vector<Newcomer> newcomers;
    // The last tap, and who was there at the first of a hurried row.
    double tapTime = 0;
    Vec2f tapPlace;
    Ref<SceneObject> tapCanvas; // gone once another scene has begun
    Handlers there;
};
