/*
 * Aims a turret's pivot by writing look records for its entity and watching the result. Target and
 * Position begin an aim, Step ends it with the success or the fail action, and Recovery sends the
 * pivot back until Step finds it in line with the owner. Apart from the snap in Clear, the pivot's
 * rotation is only read here. Init must come before any aim.
 */
#include "game/objects/parts/AimPart.h"

#include "engine/base/fields/FieldTable.h"
#include "game/objects/parts/MoveRecords.h"

namespace Qel {

const FieldTable& AimPart::Fields()
{
    static const FieldTable table = FieldTable::Of<AimPart>("AimPart");
    return table;
}

void AimPart::Init(Aim& aim)
{
    self = &aim;
    MoveRecords::StopLook(aim.GetAimEntity());
}

void AimPart::Target(EngineObject* newTarget, Action success, Action fail)
{
    successNotice = std::move(success);
    failNotice = std::move(fail);
    Target(newTarget);
}

void AimPart::Target(EngineObject* newTarget)
{
    target = newTarget;
    // Without a target no look is written, but the status still becomes Start, so the next Step
    // finds the target lost and calls the fail action.
    if (newTarget)
        MoveRecords::SetLook(self->GetAimEntity(), LookStatus::Target,
                             {.target = newTarget->GetEntity(), .speed = self->GetAimRotateSpeed()});
    status = AimStatus::Start;
    type = AimType::Target;
}

void AimPart::Position(Vec3f point, Action success, Action fail)
{
    successNotice = std::move(success);
    failNotice = std::move(fail);
    Position(point);
}

void AimPart::Position(Vec3f point)
{
    position = point;
    MoveRecords::SetLook(self->GetAimEntity(), LookStatus::Position,
                         {.position = point, .speed = self->GetAimRotateSpeed()});
    status = AimStatus::Start;
    type = AimType::Position;
}

void AimPart::Rotate()
{
    MoveRecords::SetLook(self->GetAimEntity(), LookStatus::Rotate,
                         {.direction = {1, 0, 0}, .speed = self->GetAimRotateSpeed() * 0.5f});
    // Rotate comes after End in the enum, so IsAiming is false and the spin does not ask for Step.
    status = AimStatus::Rotate;
}

void AimPart::Recovery()
{
    // An aim at a point can be called back unless the pivot is already returning or at rest.
    // Otherwise only a stopped pivot turns back, for example after its target was lost.
    if (IsPosition() ? IsEnd() || IsFollow() : status != AimStatus::Wait)
        return;
    MoveRecords::SetLook(self->GetAimEntity(), LookStatus::Sync,
                         {.target = self->GetEntity(), .speed = self->GetAimRotateSpeed()});
    status = AimStatus::End;
}

void AimPart::Clear()
{
    // The goal has to be worked out before Stop, which drops the target it depends on.
    if (const auto goal = status == AimStatus::Start ? GoalRotation() : std::nullopt)
        self->SetAimRotation(*goal);
    Stop();
    status = AimStatus::Wait;
}

void AimPart::Stop()
{
    target = nullptr;
    if (self)
        MoveRecords::StopLook(self->GetAimEntity());
}

void AimPart::Step()
{
    // Once the pivot is in line, the look that syncs it with the owner is removed and it rests.
    if (IsEnd() && CheckZero())
    {
        Stop();
        status = AimStatus::Follow;
    }
    if (status != AimStatus::Start)
        return;
    const bool isLost = type == AimType::Target && !(target && target->IsExist());
    if (!isLost && !CheckAim())
        return;
    // Comes before the action, since stopping afterwards would wipe a look that the action has
    // set.
    if (isLost)
        Stop();
    // A copy: the action may aim again, which replaces it.
    if (const Action action = isLost ? failNotice : successNotice)
        action();
    status = isLost ? AimStatus::Wait : AimStatus::Ing;
}

std::optional<Quat> AimPart::GoalRotation() const
{
    // When the target is gone, CheckAim is false and Clear does not snap.
    if (type == AimType::None || (type == AimType::Target && !target))
        return {};
    const Vec3f goal = type == AimType::Target ? target->GetPosition() : position;
    // A goal in the pivot itself is faced whichever way that points.
    return TryLookRotation(goal - self->GetAimPosition()).value_or(self->GetAimRotation());
}

bool AimPart::CheckAim() const
{
    const auto goal = GoalRotation();
    return goal && MoveRecords::SameFacing(self->GetAimRotation(), *goal);
}

bool AimPart::CheckZero() const
{
    return MoveRecords::SameFacing(self->GetAimRotation(), self->GetRotation());
}

}
