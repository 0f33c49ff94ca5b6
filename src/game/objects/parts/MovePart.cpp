/*
 * Walks a unit along a found path, point by point. MovePosition and MoveTarget plan through
 * UpdatePath; then Step plans anew for a chased target, turns the unit, writes the next point with
 * SetPosition and ends in Arrive. Movement and look are records on the entity, and the part keeps
 * copies of the last request, so that repeating one in each frame writes nothing. moving tells
 * whether a path is being walked, moveStatus what was last written to the record.
 */
#include "game/objects/parts/MovePart.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/ui/motion/AnimationData.h"
#include "game/objects/ground/TerrainService.h"
#include "game/objects/parts/MoveRecords.h"

namespace Qel {

const FieldTable& MovePart::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MovePart>("MovePart")
            .Add("findTime", &MovePart::findTime, "Seconds between two plans while it chases a target");
    return table;
}

void MovePart::Init(Move& owner)
{
    self = &owner;
    // The copies go with the records, or a repeated request of the last use would write nothing.
    moveStatus = MoveStatus::None;
    MoveRecords::SetMove(owner.GetEntity(), moveStatus, {});
    Look(LookStatus::None, {});
}

void MovePart::MovePosition(Vec3f position)
{
    UpdatePath(position);
    if (!moving)
        return;
    // Only once a path was found. A failed request leaves the old target in place, but moving is
    // false then and Step does not follow it.
    moveTarget.reset();
    self->OnMoveStart();
}

void MovePart::MoveTarget(EngineObject* target)
{
    UpdatePath(target);
    if (!moving)
        return;
    moveTarget = target;
    self->OnMoveStart();
}

void MovePart::UpdatePath(Vec3f position)
{
    auto found = FindPosition(self->GetPosition(), position);
    if (!found || found->empty())
        return Fail("move position error");
    paths = std::move(*found);
    lastIndex = 0;
    // Despite its name this is the point being walked to. front needs the test for an empty path
    // above.
    lastPosition = paths.front();
    lastTime = Clock::GameTime();
    moving = true;
    // A new path ends a stop.
    if (moveStatus == MoveStatus::Stop)
        moveStatus = MoveStatus::None;
}

void MovePart::UpdatePath(EngineObject* target)
{
    if (target && target->IsExist())
        UpdatePath(target->GetPosition());
    else
        Fail("move target error");
}

void MovePart::Fail(std::string_view line)
{
    Log::Error(line);
    // Cleared before the notice, so that a move the listener starts in answer stays on.
    moving = false;
    if (notice)
        notice->StopWithError();
}

std::optional<std::vector<Vec3f>> MovePart::FindPosition(Vec3f currentPosition, Vec3f position) const
{
    auto path = TerrainService::FindPosition(currentPosition, position);
    if (path)
        TerrainService::FixPaths(*path, self->GetKeepRadius());
    return path;
}

void MovePart::Step()
{
    if (moveStatus == MoveStatus::Stop)
        return;
    // If the object of a set moveTarget is gone, UpdatePath gets null and fails, and the walk ends
    // at the next test. A living target is planned for again once findTime has passed.
    if (moving && moveTarget && (!*moveTarget || Clock::GameTime() - lastTime > findTime))
        UpdatePath(moveTarget->Get());
    if (!moving)
        return;

    float radius = 0.1f;
    const EngineObject* target = moveTarget ? moveTarget->Get() : nullptr;
    // At the last point of a chase the unit keeps its distance: radii of 0.5 and 0.3 end the walk
    // at 0.8 instead of 0.1.
    if (target && lastIndex + 1 == paths.size())
    {
        LookTarget(target);
        radius = target->GetRadius() + self->GetKeepRadius();
    }
    else
        LookPosition(lastPosition);

    // Moves on by one point per frame at most. With three points lastIndex runs through 0, 1 and
    // 2, and 3 means arrived.
    if (Distance(self->GetPosition(), lastPosition) <= radius)
        lastIndex++;
    if (lastIndex >= paths.size())
        return Arrive();
    lastPosition = paths[lastIndex];
    SetPosition(lastPosition);
}

void MovePart::Arrive()
{
    Log::NotAnError("move success");
    Stop();
    moving = false;
    if (notice)
        notice->StopWithSuccess();
}

// True if position is closer to the goal than currentPosition: 3 against 5 is, an equal distance
// is not. While Step walks a path the goal is the next point, even in a chase, since the Target
// status comes from SetTarget.
bool MovePart::IsNear(Vec3f currentPosition, Vec3f position) const
{
    const bool isChasing = moveStatus == MoveStatus::Target && moveTarget && *moveTarget;
    if (!isChasing && moveStatus != MoveStatus::Position)
        return false;
    const Vec3f goal = isChasing ? (*moveTarget)->GetPosition() : movePosition;
    return Distance(currentPosition, goal) > Distance(position, goal);
}

// Hands the target itself to the record, without a path; paths and moving stay as they are.
void MovePart::SetTarget(EngineObject* target)
{
    if (!target || (moveStatus == MoveStatus::Target && moveTarget && moveTarget->Get() == target))
        return;
    moveStatus = MoveStatus::Target;
    moveTarget = target;
    MoveRecords::SetMove(self->GetEntity(), moveStatus,
                         {.target = target->GetEntity(), .speed = self->GetMoveSpeed()});
}

void MovePart::SetPosition(Vec3f position)
{
    // Step asks for the same point in each frame. After a Stop, UpdatePath has put the status back
    // to None, so a new path to the same point is still written.
    if (moveStatus == MoveStatus::Position && Same(movePosition, position))
        return;
    moveStatus = MoveStatus::Position;
    movePosition = position;
    MoveRecords::SetMove(self->GetEntity(), moveStatus,
                         {.position = position, .speed = self->GetMoveSpeed()});
}

void MovePart::Stop()
{
    lastMoveStatus = std::exchange(moveStatus, MoveStatus::Stop);
    MoveRecords::SetStatus(self->GetEntity(), moveStatus, lastMoveStatus);
}

void MovePart::Resume()
{
    moveStatus = lastMoveStatus;
    MoveRecords::SetStatus(self->GetEntity(), moveStatus);
    // Lifts a freeze set by Frozen or MoveTo as well, but not a Hold.
    ObjectService::EntityManager().Remove<ActionFrozenData>(self->GetEntity());
}

void MovePart::Cancel()
{
    // Unlike Arrive, this tells the owner and not the listener, and the status becomes None
    // instead of Stop.
    moveStatus = MoveStatus::None;
    MoveRecords::SetStatus(self->GetEntity(), moveStatus);
    moving = false;
    self->OnMoveStop();
}

void MovePart::ChangeSpeed()
{
    // Changed in place, because SetPosition and SetTarget skip a repeated request and would not
    // bring the new speed.
    if (MoveData* move = MoveRecords::MoveOf(self->GetEntity()))
        move->speed = self->GetMoveSpeed();
}

bool MovePart::IsMoving() const
{
    const EntityWorld& world = ObjectService::EntityManager();
    const auto* tween = world.Find<AnimationData>(self->GetEntity());
    // One that is over stays with the entity.
    return (tween && !tween->end) || (moving && world.Has<MoveStatusData>(self->GetEntity()));
}

void MovePart::Frozen(float seconds)
{
    // Stores the end and not the length: 3 seconds from game time 12 give 15.
    ObjectService::EntityManager().Set(self->GetEntity(), ActionFrozenData{Clock::GameTime() + seconds});
}

void MovePart::Hold()
{
    // Carries no end time, unlike Frozen; Pass takes it away.
    ObjectService::EntityManager().Set<ActionHoldData>(self->GetEntity());
}

void MovePart::Pass()
{
    ObjectService::EntityManager().Remove<ActionHoldData>(self->GetEntity());
}

void MovePart::MoveDirection(Vec3f direction)
{
    // One frame's share, without path or record: speed 4 and a frame of 0.02 seconds give 0.08
    // along a direction of length 1. It has to be called in each frame to keep the unit going.
    self->SetPosition(self->GetPosition() + direction * Clock::FrameTime() * self->GetMoveSpeed());
}

void MovePart::MoveTo(Vec3f position, EaseType easeType, float seconds)
{
    EntityWorld& world = ObjectService::EntityManager();
    world.Set(self->GetEntity(), AnimationData{.time = seconds, .easeType = easeType});
    world.Set(self->GetEntity(), AnimationTranslationData{self->GetPosition(), position});
    // Frozen for the length of the tween.
    if (seconds > 0)
        Frozen(seconds);
}

void MovePart::SetVehicle(const EngineObject* vehicle)
{
    EntityWorld& world = ObjectService::EntityManager();
    if (!vehicle)
        return world.Remove<MoveVehicleData>(self->GetEntity());
    const Vec3f start = vehicle->GetPosition();
    world.Set(self->GetEntity(), MoveVehicleData{vehicle->GetEntity(), vehicle->GetRadius(), start, start});
}

void MovePart::Amend(Vec3f currentPosition, Vec3f position)
{
    constexpr float longest = 1;
    constexpr float forLengthOne = 0.2f;
    // The length test below also keeps the division away from a zero offset.
    const Vec3f offset = position - currentPosition;
    // A short offset comes out at no time, and moves nothing.
    const float seconds =
        Length(offset) > 0.5f ? MathTools::easeInExpo(longest, forLengthOne, 1 / Length(offset)) : 0;
    ObjectService::EntityManager().Set(self->GetEntity(),
                                       MoveAmendData{offset, seconds, seconds, longest, forLengthOne});
}

void MovePart::AddDynamicBlocks(const EngineObject& block, ColliderType type, bool close)
{
    ObjectService::EntityManager().Set(block.GetEntity(), MoveHoldData{close, type, block.GetRadius()});
}

void MovePart::AddStaticBlocks(Vec3f position, ColliderType type, float size, bool close)
{
    EntityWorld& world = ObjectService::EntityManager();
    // A static block has no object, so it gets an entity of its own, held in staticBlocks.
    const Entity block = staticBlocks.emplace_back(OwnedEntity::Create());
    world.Set(block, MoveHoldData{close, type, size});
    world.Set(block, LocalTransform{position});
}

void MovePart::Look(LookStatus status, const LookData& data)
{
    lookStatus = status;
    look = data;
    // Looks at a position or target take precedence: while autoLook is set, Rotate, LookAngle and
    // LookDirection do nothing. It outlasts the arrival, until CancelLook clears it.
    autoLook = status == LookStatus::Position || status == LookStatus::Target;
    MoveRecords::SetLook(self->GetEntity(), status, data);
}

void MovePart::Rotate(Vec3f direction, float speed)
{
    if (!autoLook && !(lookStatus == LookStatus::Rotate && Same(look.direction, direction)))
        Look(LookStatus::Rotate, {.direction = direction, .speed = speed});
}

void MovePart::LookAngle(float angle)
{
    if (!autoLook && !(lookStatus == LookStatus::Angle && look.angle == angle))
        Look(LookStatus::Angle, {.angle = angle, .speed = self->GetRotateSpeed()});
}

void MovePart::LookDirection(Vec3f direction)
{
    if (!autoLook && !(lookStatus == LookStatus::Direction && Same(look.direction, direction)))
        Look(LookStatus::Direction, {.direction = direction, .speed = self->GetRotateSpeed()});
}

void MovePart::LookPosition(Vec3f position)
{
    if (!(lookStatus == LookStatus::Position && Same(look.position, position)))
        Look(LookStatus::Position, {.position = position, .speed = self->GetRotateSpeed()});
}

void MovePart::LookTarget(const EngineObject* target)
{
    // A null target leaves the present look as it is.
    if (target && !(lookStatus == LookStatus::Target && look.target == target->GetEntity()))
        Look(LookStatus::Target, {.target = target->GetEntity(), .speed = self->GetRotateSpeed()});
}

void MovePart::CancelLook()
{
    // While locked the request is dropped, not remembered; LookUnLock cancels by itself.
    if (lockLook)
        return;
    lookStatus = LookStatus::None;
    autoLook = false;
    MoveRecords::StopLook(self->GetEntity());
}

void MovePart::LookUnLock()
{
    // Cleared first, or CancelLook would return at once.
    lockLook = false;
    CancelLook();
}

}
