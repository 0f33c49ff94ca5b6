/*
 * Moves an object towards its destination, through a NavCrowd where one accepts it and straight
 * ahead otherwise. OnUpdate first takes over moves made from outside, then joins a crowd if need
 * be, gets the next point from StepInCrowd or StepStraight, turns the object and places it.
 * Nothing of this happens until SetDestination or Warp has filled localPosition. LeaveCrowd has to
 * run before member changes, as the crowd knows the agent by that number.
 */
#include "engine/world/navigation/NavAgent.h"

#include "engine/base/Clock.h"
#include "engine/tree/SceneObject.h"
#include "engine/world/navigation/NavCrowd.h"

#include <algorithm>
#include <cmath>

namespace {

bool IsPointInSpace(Vec3f point)
{
    // One infinite part or NaN spoils the sum, and opposite infinities add up to NaN, so a single
    // test covers all three.
    return std::isfinite(point.x + point.y + point.z);
}

}

const FieldTable& NavAgent::Fields()
{
    static const FieldTable table =
        FieldTable::Of<NavAgent>("NavAgent")
            .Add("speed", &NavAgent::speed, "Top speed, in units a second")
            .Add("angularSpeed", &NavAgent::angularSpeed, "How fast it turns, in degrees a second")
            .Add("acceleration", &NavAgent::acceleration, "The speed that it gains in a second")
            .Add("radius", &NavAgent::radius, "The room that other agents leave it")
            .Add("height", &NavAgent::height, "Agents above or below this are not in its way")
            .Add("stoppingDistance", &NavAgent::stoppingDistance, "How far from the destination it stops")
            .Add("updateRotation", &NavAgent::updateRotation, "Whether it turns its object to where it goes");
    return table;
}

bool NavAgent::Warp(Vec3f point)
{
    if (!IsPointInSpace(point))
        return false;
    LeaveCrowd();
    destination.reset();
    pace = 0;
    Place(point);
    return true;
}

bool NavAgent::SetDestination(Vec3f point)
{
    if (!IsPointInSpace(point))
        return false;
    // FollowObject reads localPosition, so it must be filled first.
    if (!localPosition)
        Place(Object().Position());
    FollowObject();
    // Callers repeat a destination every frame; a new search each time would never finish.
    if (destination && Same(*destination, point) && !arrived)
        return true;
    JoinCrowd();
    if (crowd && !crowd->SetDestination(member, point))
        return false;
    destination = point;
    // A point within stoppingDistance counts as reached at once. The crowd has already been given
    // it by then and must be halted again.
    arrived = Distance(position, point) <= stoppingDistance;
    if (crowd && IsAtRest())
        crowd->Halt(member);
    return true;
}

void NavAgent::Stop()
{
    stopped = true;
    pace = 0;
    if (crowd)
        crowd->Halt(member);
}

void NavAgent::Resume()
{
    // Clears the flag even without a crowd. If the crowd is out of date, JoinCrowd hands the
    // destination to the next one.
    if (std::exchange(stopped, false) && crowd && crowd->IsCurrent() && !IsAtRest())
        crowd->SetDestination(member, *destination);
}

float NavAgent::RemainingDistance() const
{
    if (!destination)
        return 0;
    const float direct = Distance(position, *destination);
    // An agent may have stopped further away because others stood on the destination. With a
    // stoppingDistance of 0.5 and 0.9 left, this gives 0.5, so a caller that compares the two sees
    // it as arrived.
    if (crowd && arrived)
        return std::min(direct, stoppingDistance);
    return crowd ? crowd->RemainingDistance(member).value_or(direct) : direct;
}

void NavAgent::OnUpdate()
{
    if (!localPosition)
        return;
    FollowObject();
    JoinCrowd();
    const Vec3f next = crowd ? StepInCrowd() : StepStraight();
    if (updateRotation)
        TurnAlong(next - position);
    // Comes after TurnAlong, which needs the difference between the old position and the next.
    Place(next);
}

void NavAgent::OnDisable()
{
    LeaveCrowd();
    localPosition.reset();
    destination.reset();
    pace = 0;
}

void NavAgent::OnParentChange(bool)
{
    // The local position depends on the parent, so it has to be noted anew.
    if (!localPosition)
        return;
    LeaveCrowd();
    Place(Object().Position());
}

void NavAgent::FollowObject()
{
    // Compares places relative to the parent: a move of the parent alone does not count as a move
    // of the agent.
    if (Same(*localPosition, Object().LocalPosition()))
        return;
    LeaveCrowd();
    Place(Object().Position());
}

void NavAgent::JoinCrowd()
{
    if (crowd && crowd->IsCurrent())
        return;
    LeaveCrowd();
    auto found = IsActive() ? NavCrowd::At(position) : nullptr;
    // With no crowd, or one that does not take the agent, member is -1 and StepStraight does the
    // work. OnUpdate tries again each time.
    member = found ? found->Add(*this, position) : -1;
    if (member < 0)
        return;
    crowd = std::move(found);
    blockedSince = Clock::GameTime();
    // The destination is read only when IsAtRest is false, so that must be true whenever there is
    // none.
    if (!IsAtRest() && !crowd->SetDestination(member, *destination))
        destination.reset();
}

void NavAgent::LeaveCrowd()
{
    // Empties crowd as it leaves, so a second call finds nothing to remove.
    if (crowd)
        std::exchange(crowd, nullptr)->Remove(member);
}

Vec3f NavAgent::StepStraight()
{
    // It loses its pace slowly, so that it keeps up with a destination that moves on in small steps.
    pace = MoveTowards(pace, IsAtRest() ? 0 : speed, acceleration * Clock::FrameTime());
    if (IsAtRest())
        return position;
    // With the destination 3 away and a stoppingDistance of 1, 2 are left. A step of 2.5 is cut to
    // 2 and counts as arrival, so the agent never runs past.
    const float left = std::max(0.0f, Distance(position, *destination) - stoppingDistance);
    const float step = pace * Clock::FrameTime();
    arrived = step >= left;
    return MoveTowards(position, *destination, std::min(step, left));
}

Vec3f NavAgent::StepInCrowd()
{
    constexpr float closeEnough = 0.05f;
    constexpr double patience = 0.5;
    const Vec3f next = crowd->Step(member, *this);
    const auto left = crowd->RemainingDistance(member);
    // Moving less than a tenth of a full step counts as blocked: at speed 5 and a frame of 0.02,
    // that is below 0.01. Once this outlasts patience, being within two radii of the destination
    // is enough to arrive.
    if (IsAtRest() || Distance(position, next) > speed * Clock::FrameTime() / 10)
        blockedSince = Clock::GameTime();
    // Others may stand on the destination. One that pushes for ever would also be in everybody's way.
    const bool isTaken = Clock::GameTime() - blockedSince > patience;
    if (!IsAtRest() && left && *left <= std::max(stoppingDistance, isTaken ? radius * 2 : closeEnough))
    {
        arrived = true;
        crowd->Halt(member);
    }
    return next;
}

void NavAgent::Place(Vec3f point)
{
    position = point;
    // Most agents stand still, and a move makes the object and its children work out their places again.
    if (!Same(Object().Position(), point))
        Object().SetPosition(point);
    // Read back from the object after the move, or FollowObject would take the agent's own step
    // for one from outside.
    localPosition = Object().LocalPosition();
}

void NavAgent::TurnAlong(Vec3f way)
{
    // Leaves out the height, so that the object stays upright on slopes.
    const auto goal = IsAtRest() ? std::nullopt : TryLookRotation({way.x, 0, way.z});
    if (!goal)
        return;
    const Quat now = Object().Rotation();
    const float angle = AngleBetween(now, *goal);
    const float step = angularSpeed * Clock::FrameTime();
    // An angle of 0 takes the first branch and is never divided by. With 90 degrees to go and a
    // step of 6, Slerp goes a fifteenth of the way.
    Object().SetRotation(step >= angle ? *goal : Slerp(now, *goal, step / angle));
}
