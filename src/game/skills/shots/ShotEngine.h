#pragma once

#include "game/skills/AimingEngine.h"
#include "game/skills/shots/Shot.h"

namespace Qel {

// The base of the engines with one projectile. A skill of the type Ready shows it growing at the origin until
// the cast moment. A derived engine says how the shot flies and what it does on arrival.
class ShotEngine : public AimingEngine
{
public:
    void OnUpdate() override;

protected:
    // At the cast moment.
    virtual Flight Aim(const Pose& origin) = 0;
    // In each frame of the flight, after the shot's clock has advanced.
    virtual void Fly() = 0;
    virtual bool CanCharge() const { return true; }
    // In each frame of the charge.
    virtual void ShowCharge(PowerLaunchEffect& effect, const Pose& origin);

    // Shows the impact, applies the cast and ends it.
    void Land(Vec3f point, Vec3f normal);

    void OnInit() override { sign = true; }
    void OnInitEffect() override;
    void Cast() override;
    void OnDestroyEffect() override;

    Shot shot;
    bool readying = false;
};

}
