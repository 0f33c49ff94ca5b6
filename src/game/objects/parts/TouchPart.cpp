/*
 * Polls for contact through two components on the owner's entity, a ray request and a list of
 * hits, both of which Stop removes.
 */
#include "game/objects/parts/TouchPart.h"

#include "engine/tree/entities/EntityWorld.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/entities/CastData.h"
#include "game/objects/entities/EntityData.h"
#include "game/objects/services/ControlService.h"

namespace Qel {

const FieldTable& TouchPart::Fields()
{
    static const FieldTable table = FieldTable::Of<TouchPart>("TouchPart");
    return table;
}

void TouchPart::Check()
{
    EntityWorld& world = ObjectService::EntityManager();
    const Entity own = self->GetEntity();
    // The entity is dealt with first, since the listener may destroy it.
    std::vector<RayHitsData> hits;
    if (auto* answer = world.Find<std::vector<RayHitsData>>(own))
        hits = std::move(*answer);
    Stop();
    const Vec3f start = self->GetPosition();
    // The ray runs from the owner's position to one unit above it on the y axis.
    world.Set(own, CastRayData{start, start + Vec3f{0, 1, 0}, true, true});

    for (const RayHitsData& hit : hits)
    {
        // The owner's own entity ends the search, so hits listed after it are not looked at.
        if (hit.entity == own)
            return;
        if (!world.Has<EntityData>(hit.entity))
            continue;
        // The control may be null here, and Touch then gets that null if Filter accepts it.
        if (Control* control = ControlService::single()->Get(hit.entity); notice->Filter(control))
            return notice->Touch(control);
    }
}

void TouchPart::Stop()
{
    ObjectService::EntityManager().Remove<std::vector<RayHitsData>>(self->GetEntity());
    ObjectService::EntityManager().Remove<CastRayData>(self->GetEntity());
}

}
