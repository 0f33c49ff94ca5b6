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
        shot.Hit(accepted->point, accepted->normal, accepted->entity);
    if (accepted || !FlyOn())
        return Stop();
    if (const auto hit = shot.TakeRayHit(); hit && Accept(*hit, CheckEntity(hit->entity)))
        accepted = hit;
    else
        shot.CastRay();
}

}
