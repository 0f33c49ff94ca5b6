/*
 * Judges whether a press can have been meant, by two checks. One refuses objects announced through
 * HoldOff, and all below them, for the reaction time. The other refuses the second of two quick
 * taps on one spot when a taker of it was not there at the first.
 */
#include "engine/view/ui/PressGuard.h"

#include "engine/base/Clock.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/PointerHandler.h"
#include "engine/view/ui/layout/Canvas.h"

#include <algorithm>
#include <cmath>

namespace {

// In seconds: who presses sooner had decided before.
constexpr double reactionTime = 0.4;
// In pixels: a hand that taps twice hardly moves.
constexpr float sameSpot = 12;

}

void PressGuard::HoldOff(SceneObject& appeared)
{
    newcomers.push_back({&appeared, Clock::GameTime()});
}

bool PressGuard::IsNew(const SceneObject* object)
{
    std::erase_if(newcomers, [](const Newcomer& one) {
        return !one.object || Clock::GameTime() >= one.since + reactionTime;
    });
    const auto isNewcomer = [&](const SceneObject* one) {
        return std::ranges::any_of(newcomers,
                                   [&](const Newcomer& other) { return other.object.Get() == one; });
    };
    while (object && !isNewcomer(object))
        object = object->Parent();
    return object;
}

bool PressGuard::IsHurried(Vec2f pixel) const
{
    // After a tap released at 10.0 seconds, a press 5 pixels away is hurried at 10.3 and no longer
    // at 10.5.
    return tapCanvas && std::abs(Clock::GameTime() - tapTime) < reactionTime &&
           Length(pixel - tapPlace) < sameSpot;
}

bool PressGuard::IsMeant(Vec2f pixel, const SceneObject* top, const Handlers& takers)
{
    const auto wasThere = [this](const Ref<PointerHandler>& one) {
        return std::ranges::find(there, one) != there.end();
    };
    return !IsNew(top) && (!IsHurried(pixel) || std::ranges::all_of(takers, wasThere));
}

void PressGuard::OnPress(Vec2f pixel, const Handlers& all)
{
    // A hurried row keeps the list of its first tap, or a newcomer would count as known by the
    // third.
    if (!IsHurried(pixel))
        there = all;
    tapPlace = pixel;
    tapCanvas = Canvas::All().empty() ? nullptr : &Canvas::All().front()->Object();
}

void PressGuard::OnRelease(Vec2f pixel)
{
    // A release too far from its press is no tap. With -0.4 as its time, a press at game time 0 or
    // later is not hurried.
    tapTime = Length(pixel - tapPlace) < sameSpot ? Clock::GameTime() : -reactionTime;
}
