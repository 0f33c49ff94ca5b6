#pragma once

#include "game/objects/entities/ActionData.h"

// How the parts write the records that MoveSystem applies. Each does nothing for an entity that is gone.
namespace Qel::MoveRecords {

void SetStatus(Entity entity, MoveStatus status, MoveStatus lastStatus = MoveStatus::None);
void SetMove(Entity entity, MoveStatus status, const MoveData& data);
void SetLook(Entity entity, LookStatus status, const LookData& data);
void StopLook(Entity entity);

// None for an entity without the record.
MoveStatus StatusOf(Entity entity);
MoveData* MoveOf(Entity entity);

// Whether two rotations face the same way; q and -q do.
bool SameFacing(Quat a, Quat b);

}
