/*
 * Runs a one-shot query over several frames: StartPut arms it, OnUpdate puts a ray on the
 * control's own entity, and a later OnUpdate collects the hits and hands them to Find.
 */
#include "game/battlefield/aiming/Assist.h"

#include "engine/base/fields/FieldTable.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/entities/CastData.h"
#include "game/objects/services/ControlService.h"

const FieldTable& Assist::Fields()
{
    static const FieldTable table = FieldTable::Of<Assist>("Assist");
    return table;
}

void Assist::Put(std::string_view name, Vec3f position)
{
    Qel::ControlService::single()->MakeControl(name, Qel::ObjectControl::Player, position, Quat());
}

void Assist::OnUpdate()
{
    // Resetting first makes each request run once: it is dropped if the control is gone or no hits
    // have arrived, and Find may arm the next one.
    const Status now = std::exchange(status, Status::None);
    if (now == Status::None || !self || !self->IsExist())
        return;
    if (now == Status::Wait)
        return Check();
    const Vec3f from = self->GetPosition();
    Qel::ObjectService::EntityManager().Set(
        self->GetEntity(),
        Qel::CastRayData{.Start = from, .End = from + Vec3f{0, 5, 0}, .multiple = true, .isScan = true});
    status = Status::Wait;
}

void Assist::Check()
{
    using Hits = std::vector<Qel::RayHitsData>;
    EntityWorld& world = Qel::ObjectService::EntityManager();
    const Hits* hits = world.Find<Hits>(self->GetEntity());
    if (!hits)
        return;
    std::vector<Entity> list;
    for (const Qel::RayHitsData& hit : *hits)
        list.push_back(hit.entity);
    // The entities are copied out before this, as it destroys the hits.
    world.Remove<Hits>(self->GetEntity());
    Find(list);
}
