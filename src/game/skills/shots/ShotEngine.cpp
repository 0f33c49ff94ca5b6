/*
 * Takes one projectile through a cast: it may show a charge, launches at the cast moment, and then
 * leaves each frame of the flight to the derived engine's Fly. OnUpdate draws the charge while
 * `readying` is set, and Cast clears that before the launch.
 */
#include "game/skills/shots/ShotEngine.h"

namespace Qel {

void ShotEngine::OnInitEffect()
{
    shot.Take(GetEffect(nullptr));
    readying = CanCharge() && skill->castType == SkillCastType::Ready;
    if (auto* effect = readying ? shot.Shown<PowerLaunchEffect>() : nullptr)
    {
        const Pose origin = Origin();
        effect->Ready(origin.position, origin.rotation);
    }
}

void ShotEngine::Cast()
{
    readying = false;
    const Pose origin = Origin();
    shot.Launch(origin, Aim(origin));
}

void ShotEngine::OnUpdate()
{
    if (readying)
    {
        UpdatePower();
        if (auto* effect = shot.Shown<PowerLaunchEffect>())
            ShowCharge(*effect, Origin());
    }
    if (shot.IsFlying())
    {
        shot.Advance();
        Fly();
    }
}

void ShotEngine::ShowCharge(PowerLaunchEffect& effect, const Pose& origin)
{
    effect.Size(power);
    effect.Move(origin.position);
}

void ShotEngine::Land(Vec3f point, Vec3f normal)
{
    // The impact is shown first, because HitTargets may end the cast and release the effect.
    shot.Hit(point, normal);
    // Applying it may end this cast, and even begin the next one on this engine.
    const PoolUse cast(&Object());
    HitTargets();
    // If the cast has changed, a Stop here would hit the next one.
    if (cast.IsCurrent())
        Stop();
}

void ShotEngine::OnDestroyEffect()
{
    readying = false;
    shot.Release();
}

}
