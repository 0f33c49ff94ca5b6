/*
 * Moves and turns entities by the records that the parts write on them. MoveSystem works in a
 * fixed order: speeds and chase goals first, then the walk, then corrections and carriers, and the
 * turns last. Walking and turning skip frozen and held entities, while speed changes, corrections
 * and carriers do not. MoveSystemLater ends freezes and holds and applies what blocks have
 * touched. Most changes to which records an entity has wait for the next frame's initialisation.
 */
#include "game/objects/entities/MoveSystem.h"

#include "engine/base/Clock.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "framework/core/geometry/MathTools.h"
#include "game/objects/entities/ActionData.h"
#include "game/objects/entities/CastData.h"
#include "game/objects/entities/EntityData.h"
#include "game/objects/entities/Share.h"

#include <algorithm>
#include <cmath>

namespace Qel::MoveJobs { namespace {

// Commands given here take effect at the next initialisation, so the jobs still to run in this
// frame see the old records.
EntityCommands& NextFrame(EntityWorld& world)
{
    return world.At(EntityWorld::Moment::NextInitialisation);
}

// The entities that are neither frozen nor held.
template <class... Records>
auto Free(EntityWorld& world)
{
    return world.Query<Records..., LocalTransform>().template Without<ActionFrozenData, ActionHoldData>();
}

// Going from speed 2 to 6 in 4 seconds, the speed after one second is 2 + 4 * 0.25 = 3. It runs on
// while the entity is frozen.
void ControlSpeeds(EntityWorld& world, float dt)
{
    world.Query<MoveSpeedControlData, MoveData>().Each(
        [&](Entity entity, MoveSpeedControlData& control, MoveData& move) {
            control._time += dt;
            // Capped at 1, so a long frame cannot carry the speed past its target and the test for
            // the end is exact.
            const float share = std::min(Share(control._time, control.time), 1.0f);
            move.speed = MathTools::Lerp(control.origin, control.target, share);
            // Still in this frame: a later removal could take away a change that a part has just written.
            if (share == 1)
                world.At(EntityWorld::Moment::EndOfSimulation).Remove<MoveSpeedControlData>(0, entity);
        });
}

// A chaser's goal is the point at which the two bodies touch.
void AimChasers(EntityWorld& world)
{
    Free<MoveStatusData, MoveData>(world).Each(
        [&](Entity entity, const MoveStatusData& state, MoveData& move, const LocalTransform& place) {
            if (state.status != MoveStatus::Target)
                return;
            const EntityData* target = world.Find<EntityData>(move.target);
            const LocalTransform* goal = world.Find<LocalTransform>(move.target);
            // A target that is gone ends the chase: the status returns to None in the next frame.
            // Until then the entity walks on to the last goal.
            if (!target || !goal)
                return NextFrame(world).Set<MoveStatusData>(0, entity);
            const EntityData* own = world.Find<EntityData>(entity);
            const float apart = (own ? own->radius : 0) + target->radius;
            // With radii of 0.5 and 1 and the target 10 units away, the goal lies 8.5 units ahead.
            // An entity without EntityData counts as a point.
            move.position = goal->position - Normalised(goal->position - place.position) * apart;
        });
}

Vec3f Step(Vec3f from, MoveStatus status, MoveData& move, float dt)
{
    switch (status)
    {
    case MoveStatus::Target:
    case MoveStatus::Position:
        return MoveTowards(from, move.position, move.speed * dt);
    case MoveStatus::Direction:
    {
        const Vec3f next = from + move.direction * move.speed * dt;
        // If the end is no further than this step, the entity lands on it and stays there: with
        // 0.3 left and a step of 0.5 it moves 0.3.
        return Distance(from, move.limitPosition) <= Distance(from, next) ? move.limitPosition : next;
    }
    case MoveStatus::Teleport:
        return move.position;
    case MoveStatus::Turn:
        // Speed 5 for 0.1 seconds on a curve of length 10 adds 0.05. From 1 onward the result is
        // the end point itself.
        move.progress += Share(move.speed * dt, move.distance);
        return move.progress >= 1 ? move.end
                                  : MathTools::SBLP(move.start, move.middle, move.end, move.progress);
    default:
        return from;
    }
}

void Walk(EntityWorld& world, float dt)
{
    Free<MoveStatusData, MoveData>(world).Each(
        [dt](const MoveStatusData& state, MoveData& move, LocalTransform& place) {
            place.position = Step(place.position, state.status, move, dt);
        });
}

void Amend(EntityWorld& world, float dt)
{
    world.Query<MoveAmendData, MoveData, MoveStatusData, LocalTransform>().Each(
        [dt](MoveAmendData& amend, const MoveData&, const MoveStatusData&, LocalTransform& place) {
            if (amend._surplusFrameTime <= 0 || amend._totalFrameTime <= 0)
                return;
            // The last step is a short one, or the correction would overshoot by up to a frame.
            const float step = std::min(dt, amend._surplusFrameTime);
            // An offset of 1 over 0.5 seconds, in frames of 0.2, is applied as 0.4, 0.4 and 0.2.
            place.position += amend._offsetPosition * step / amend._totalFrameTime;
            amend._surplusFrameTime -= dt;
        });
}

void Carry(EntityWorld& world)
{
    const auto passengers = world.Query<MoveVehicleData, MoveData, MoveStatusData, LocalTransform>();
    // All carriers are read before any passenger moves. In a single pass, a passenger that carries
    // another would be read before or after its own move, depending on the order.
    passengers.Each(
        [&](MoveVehicleData& vehicle, const MoveData&, const MoveStatusData&, const LocalTransform&) {
            // If the carrier is gone, last keeps its value, so both are equal and the passenger is
            // not shifted.
            vehicle.prev = vehicle.last;
            if (const LocalTransform* carrier = world.Find<LocalTransform>(vehicle.target))
                vehicle.last = carrier->position;
        });
    passengers.Each(
        [](const MoveVehicleData& vehicle, const MoveData&, const MoveStatusData&, LocalTransform& place) {
            // The distance is taken from the carrier's new place to the passenger's place before
            // the shift.
            if (Distance(vehicle.last, place.position) <= vehicle.radius)
                place.position += vehicle.last - vehicle.prev;
        });
}

void ScanBlocks(EntityWorld& world)
{
    // A block with an open request or an unread answer is left out, so each has one scan under way
    // at a time. ApplyBlocks removes the answer, and that starts the next round.
    world.Query<MoveHoldData, LocalTransform>().Without<CastColliderData, std::vector<CastHitsData>>().Each(
        [&](Entity entity, const MoveHoldData& block, const LocalTransform& place) {
            NextFrame(world).Set(0, entity,
                                 CastColliderData{block.type, place.position, place.position, block.radius});
        });
}

// Brings the record up to date. Returns false when its target is gone.
bool Watch(const EntityWorld& world, LookStatus status, LookData& look, Vec3f position)
{
    // Shifts the two places only after a real move. While the entity stands still, last remains
    // behind it and the heading is kept.
    if (status == LookStatus::ForWard && !MathTools::Equal(look.current, position))
        look.last = std::exchange(look.current, position);
    if (status != LookStatus::Sync && status != LookStatus::Target)
        return true;
    const LocalTransform* target = world.Find<LocalTransform>(look.target);
    if (target && status == LookStatus::Sync)
        look.rotation = target->rotation;
    else if (target)
        look.position = target->position;
    return target != nullptr;
}

// Gives the rotation to turn to. Without a value the entity keeps its rotation, as with None and
// Stop.
std::optional<Quat> GoalOf(LookStatus status, const LookData& look, const LocalTransform& place)
{
    switch (status)
    {
    case LookStatus::Target:
    case LookStatus::Position:
        return TryLookRotation(look.position - place.position);
    case LookStatus::Angle:
        return FromEuler({0, look.angle, 0});
    case LookStatus::Direction:
        return TryLookRotation(look.direction);
    case LookStatus::Rotate:
        // Relative to the present rotation, so the goal moves on with the entity and the turning
        // does not end by itself.
        return Normalised(LookRotation(look.direction) * place.rotation);
    case LookStatus::ForWard:
        return TryLookRotation(place.position - look.last);
    case LookStatus::Sync:
        return look.rotation;
    default:
        return std::nullopt;
    }
}

Quat TurnTowards(Quat from, Quat goal, float radians)
{
    const float closeness = std::abs(Dot(from, goal));
    // Near 1 the angle goes to zero and the division below would fail, so the goal is taken at
    // once.
    if (closeness > 0.999999f)
        return goal;
    return SlerpUnclamped(from, goal, std::min(radians / (2 * std::acos(closeness)), 1.0f));
}

void Look(EntityWorld& world, float dt)
{
    // Two passes, so that an entity that copies another's rotation does not depend on their order.
    const auto lookers = Free<LookStatusData, LookData>(world);
    lookers.Each(
        [&](Entity entity, const LookStatusData& state, LookData& look, const LocalTransform& place) {
            // The look ends in the next frame. The second pass still uses what was last read from
            // the target.
            if (!Watch(world, state.status, look, place.position))
                NextFrame(world).Set<LookStatusData>(0, entity);
        });
    lookers.Each([dt](const LookStatusData& state, const LookData& look, LocalTransform& place) {
        if (const std::optional<Quat> goal = GoalOf(state.status, look, place))
            place.rotation = TurnTowards(place.rotation, *goal, look.speed * dt);
    });
}

void Release(EntityWorld& world)
{
    world.Query<ActionFrozenData>().Each([&](Entity entity, const ActionFrozenData& frozen) {
        // Ends in the first pass at or after lastTime. The entity is free again from the next
        // frame.
        if (frozen.lastTime <= Clock::GameTime())
            NextFrame(world).Remove<ActionFrozenData>(0, entity);
    });
    world.Query<ActionHoldData>().Each([&](Entity entity, const ActionHoldData& hold) {
        if (hold.isAuto)
            NextFrame(world).Remove<ActionHoldData>(0, entity);
    });
}

void ApplyBlocks(EntityWorld& world)
{
    using Hits = std::vector<CastHitsData>;
    constexpr int32_t afterHolds = 1; // an open block wins over a closed one
    EntityCommands& commands = NextFrame(world);
    world.Query<MoveHoldData, Hits>().Without<CastColliderData>().Each(
        [&](Entity entity, const MoveHoldData& block, const Hits& hits) {
            for (const CastHitsData& hit : hits)
            {
                // Only the entities of controls are held; terrain and shields that the block
                // touches are passed over.
                if (!world.Has<EntityData>(hit.entity))
                    continue;
                // The hold is set with isAuto false, so Release leaves it and it lasts until
                // something removes it, such as an open block.
                if (block.close)
                    commands.Set<ActionHoldData>(0, hit.entity);
                else
                    commands.Remove<ActionHoldData>(afterHolds, hit.entity);
            }
            // An empty answer is removed too, or ScanBlocks would not ask for this block again.
            commands.Remove<Hits>(0, entity);
        });
}

}}

void MoveSystem::OnUpdate(EntityWorld& world)
{
    namespace Jobs = Qel::MoveJobs;
    // One frame time serves all jobs. The order matters: Walk needs the new speeds and goals, and
    // Look needs the final places to face the right way.
    const float dt = Clock::FrameTime();
    Jobs::ControlSpeeds(world, dt);
    Jobs::AimChasers(world);
    Jobs::Walk(world, dt);
    Jobs::Amend(world, dt);
    Jobs::Carry(world);
    Jobs::ScanBlocks(world);
    Jobs::Look(world, dt);
}

void MoveSystemLater::OnUpdate(EntityWorld& world)
{
    // Goes first, so that the end of an automatic hold is recorded before a closed block holds the
    // same entity anew.
    Qel::MoveJobs::Release(world);
    Qel::MoveJobs::ApplyBlocks(world);
}
