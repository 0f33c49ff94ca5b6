#include "game/skills/shots/RayEngine.h"

namespace Qel {

void RayEngine::OnInit()
{
    keepEntity = true;
    accepted.reset();
}

void RayEngine::Fly()
{
    // The impact comes a frame after the hit, when the requests have been answered.
    if (accepted)
    {
        shot.Hit(accepted->point, accepted->normal, accepted->entity);
        return Stop();
    }
    // A hit counts also if its answer comes in the frame in which the flight runs out.
    const bool goesOn = FlyOn();
    if (const auto hit = shot.TakeRayHit(); hit && Accept(*hit, CheckEntity(hit->entity)))
        accepted = hit;
    else if (goesOn)
        shot.CastRay();
    else
        Stop();
}

}
