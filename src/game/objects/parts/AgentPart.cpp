/*
 * Moves the owner with a NavAgent. The move commands set a status and mostly a destination,
 * OnUpdate renews or ends the walk by that status, and OnLateUpdate copies the position reached to
 * the owner and turns it along the way it went. Init has to come before the move commands, since
 * they read the owner without a check, whereas both updates do nothing without one. A vehicle can
 * shift the result just before it is handed to the owner.
 */
#include "game/objects/parts/AgentPart.h"

#include "engine/base/Clock.h"
#include "engine/tree/SceneObject.h"
#include "engine/world/navigation/NavAgent.h"
#include "game/objects/parts/MoveRecords.h"

#include <algorithm>

namespace Qel {

const FieldTable& AgentPart::Fields()
{
    static const FieldTable table = FieldTable::Of<AgentPart>("AgentPart");
    return table;
}

NavAgent& AgentPart::Agent()
{
    if (!agent)
        agent = Object().FindOrAdd<NavAgent>();
    return *agent;
}

void AgentPart::Init(Move& owner)
{
    self = &owner;
    NavAgent& body = Agent();
    // OnLateUpdate writes this object's position back to the owner, so the agent has to begin
    // where the owner stands.
    body.Warp(owner.GetPosition());
    body.speed = owner.GetMoveSpeed();
    body.angularSpeed = 0;
    body.acceleration = 10;
    body.radius = owner.GetRadius();
    body.height = owner.GetHeight();
    body.stoppingDistance = 0;
    // TurnAlong turns the owner at its own speed, so the agent must not turn the object as well.
    body.updateRotation = false;
    moveStatus = MoveStatus::Stop;
}

void AgentPart::Clear()
{
    self = nullptr;
    moveStatus = MoveStatus::None;
}

void AgentPart::SetVehicle(EngineObject* carrier)
{
    vehicle = carrier;
    // Taken on boarding, so that the first offset holds only what the vehicle moves from now on.
    if (carrier)
        vehicleLastPosition = carrier->GetPosition();
}

void AgentPart::Walk(MoveStatus status, Vec3f destination, float stoppingDistance)
{
    // An earlier Stop or Cancel may have halted the agent, and a new destination alone does not
    // change that here.
    Ready();
    Agent().stoppingDistance = stoppingDistance;
    Agent().SetDestination(destination);
    moveStatus = status;
}

void AgentPart::MovePosition(Vec3f position)
{
    Walk(MoveStatus::Position, position, 0);
}

void AgentPart::MoveTarget(EngineObject& target)
{
    moveTarget = &target;
    // Both radii and a small gap keep the bodies apart: radii of 0.5 and 1 stop the agent 1.55
    // from the target's centre.
    Walk(MoveStatus::Target, target.GetPosition(), self->GetRadius() + target.GetRadius() + 0.05f);
}

void AgentPart::MoveDirection(Vec3f direction)
{
    Ready();
    // That of an earlier target may be longer than the way that it looks ahead.
    Agent().stoppingDistance = 0;
    moveDirection = direction;
    moveStatus = MoveStatus::Direction;
}

void AgentPart::Stop()
{
    Agent().Stop();
    // Resume puts this status back. Cancel does not store one.
    lastMoveStatus = std::exchange(moveStatus, MoveStatus::Stop);
}

void AgentPart::Resume()
{
    Ready();
    moveStatus = lastMoveStatus;
}

void AgentPart::Ready()
{
    Agent().Resume();
}

void AgentPart::Cancel()
{
    Agent().Stop();
    moveStatus = MoveStatus::None;
}

void AgentPart::ChangeSpeed()
{
    Agent().speed = self->GetMoveSpeed();
}

void AgentPart::UpdatePosition(Vec3f position)
{
    // Read before the warp, so that a walk in progress can be given its goal again afterwards.
    const auto destination = Agent().Destination();
    Agent().Warp(position);
    if (destination && moveStatus != MoveStatus::None)
        Agent().SetDestination(*destination);
}

bool AgentPart::IsMoving() const
{
    return moveStatus == MoveStatus::Target || moveStatus == MoveStatus::Position ||
           moveStatus == MoveStatus::Direction;
}

void AgentPart::OnUpdate()
{
    if (!self)
        return;
    // A target may move, so its position is set anew each frame. Only a walk to a position ends
    // here by itself, within 0.1 of its goal. A direction gets a goal half a unit ahead that moves
    // along with the owner.
    if (moveStatus == MoveStatus::Target && moveTarget)
        Agent().SetDestination(moveTarget->GetPosition());
    else if (moveStatus == MoveStatus::Position && Agent().RemainingDistance() <= 0.1f)
        Stop();
    else if (moveStatus == MoveStatus::Direction)
        Agent().SetDestination(self->GetPosition() + moveDirection * 0.5f);
}

void AgentPart::OnLateUpdate()
{
    if (!self)
        return;
    const Vec3f position = UpdateAgent(Object().Position());
    // Must come before SetPosition, because the way is the difference between the new position and
    // the owner's old one.
    if (IsMoving())
        TurnAlong(position - self->GetPosition());
    self->SetPosition(position);
    self->UpdatePosition(position);
}

void AgentPart::TurnAlong(Vec3f way)
{
    // There is no rotation for a way of no length, so an owner that is held up keeps its facing.
    const auto goal = TryLookRotation(way);
    if (!goal)
        return;
    Quat rotation = self->GetRotation();
    const float degrees = self->GetRotateSpeed() * Clock::FrameTime();
    // Snapping when the facings agree also avoids dividing by an angle of zero. Otherwise it turns
    // by a share of the angle: 360 degrees a second for 0.02 seconds is 7.2 degrees, which is 0.24
    // of an angle of 30.
    if (MoveRecords::SameFacing(rotation, *goal))
        rotation = *goal;
    else
        rotation = SlerpUnclamped(rotation, *goal, std::min(degrees / AngleBetween(rotation, *goal), 1.0f));
    self->SetRotation(rotation);
    self->UpdateRotation(rotation);
}

Vec3f AgentPart::UpdateAgent(Vec3f position)
{
    if (!vehicle)
        return position;
    const Vec3f carrier = vehicle->GetPosition();
    // At rest the owner's own position is the base, so the offsets add up from frame to frame: a
    // vehicle going from x 3 to 3.2 takes an owner from 3.5 to 3.7.
    const Vec3f base = IsMoving() ? position : self->GetPosition();
    // The last position is replaced even if the owner is out of range, so coming back into range
    // causes no jump.
    const Vec3f offset = carrier - std::exchange(vehicleLastPosition, carrier);
    return Distance(carrier, base) <= vehicle->GetRadius() ? base + offset : position;
}

}
