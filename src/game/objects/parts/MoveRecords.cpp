/*
 * Both templates fetch the entity world anew at each call, so a missing world ends in no write, a
 * null pointer or None.
 */
#include "game/objects/parts/MoveRecords.h"

#include "engine/tree/entities/EntitySystems.h"

#include <cmath>

namespace Qel::MoveRecords {

namespace {

template <class Record>
void WriteRecord(Entity entity, const Record& record)
{
    if (EntityWorld* world = EntitySystems::World(); world && world->Exists(entity))
        world->Set(entity, record);
}

template <class Record>
Record* FindRecord(Entity entity)
{
    const EntityWorld* world = EntitySystems::World();
    return world ? world->Find<Record>(entity) : nullptr;
}

}

void SetStatus(Entity entity, MoveStatus status, MoveStatus lastStatus)
{
    WriteRecord(entity, MoveStatusData{status, lastStatus});
}

void SetMove(Entity entity, MoveStatus status, const MoveData& data)
{
    // Leaves out the last status, so every new move resets it to None.
    SetStatus(entity, status);
    WriteRecord(entity, data);
}

void SetLook(Entity entity, LookStatus status, const LookData& data)
{
    WriteRecord(entity, LookStatusData{status});
    WriteRecord(entity, data);
}

void StopLook(Entity entity)
{
    WriteRecord(entity, LookStatusData{});
}

MoveStatus StatusOf(Entity entity)
{
    const auto* data = FindRecord<MoveStatusData>(entity);
    return data ? data->status : MoveStatus::None;
}

MoveData* MoveOf(Entity entity)
{
    return FindRecord<MoveData>(entity);
}

bool SameFacing(Quat a, Quat b)
{
    // For unit quaternions the dot product is the cosine of half the angle between them, so this
    // limit accepts about 0.16 degrees; dropping the sign lets -q pass for q.
    return std::abs(Dot(a, b)) > 0.999999f;
}

}
