/*
 * Groups AI units, has leaders scan and chooses commands, in three steps per update. A unit goes
 * from Wait to Judge once it is grouped, then to WaitRun when a command is chosen. AiPart sets Run
 * when it executes the command, and WatchRun leads back to Judge. Members judge by the buffers
 * that their leader's scan filled. Changes are queued for the next initialisation, so no step sees
 * what another has changed in the same update.
 */
#include "game/skills/ai/AiSystem.h"

#include "engine/base/Clock.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "game/objects/entities/CastData.h"
#include "game/objects/entities/MoveSystem.h"
#include "game/skills/ObjectOfEntity.h"
#include "game/skills/ai/Ai.h"
#include "game/skills/ai/AiData.h"
#include "game/skills/ai/AiExecSystem.h"
#include "game/skills/ai/AiJudge.h"

namespace Qel { namespace {

// One update of the system.
class AiPass
{
public:
    explicit AiPass(EntityWorld& world) : world(world) {}

    void FormGroups()
    {
        const std::vector<Entity> leaders = world.Query<AiGroupData>().Entities();
        // A leader made in this pass is not in leaders yet, because its AiGroupData is queued. If
        // A and B wait side by side with no leader near, A finds nobody and leads, and B then
        // finds A in this list.
        std::vector<Entity> ungrouped;
        world.Query<AiWaitGroupData, AiData, EntityData>().Each(
            [&](Entity unit, AiWaitGroupData, AiData data, const EntityData&) {
                data.group = NearestPartner(unit, leaders);
                if (data.group == Entity())
                {
                    // This may be a unit that joins another itself. The judge notices, and the unit waits
                    // again.
                    data.group = NearestPartner(unit, ungrouped);
                    // Added after the search, so that a unit is not offered itself.
                    ungrouped.push_back(unit);
                }
                // The null group marks a unit that leads itself. Judge then reads the unit's own
                // buffers.
                if (data.group == Entity())
                    Set(unit, AiGroupData());
                Set(unit, data);
                Remove<AiWaitGroupData>(unit);
            });
    }

    // A leader scans again as soon as its last answer has been read.
    void Scan()
    {
        // Leaders with a request out or an answer unread are left out, so requests do not pile up.
        world.Query<AiGroupData, AiData, LocalTransform>().Without<CastColliderData, Hits>().Each(
            [&](Entity leader, AiGroupData, const AiData& data, const LocalTransform& place) {
                Set(leader, CastColliderData{ColliderType::Sphere, place.position, place.position,
                                             float(data.scanRadius)});
            });
        world.Query<AiGroupData, AiData, EntityData, Hits>().Each(
            [&](Entity leader, AiGroupData, const AiData&, const EntityData& own, const Hits& hits) {
                ReadScan(leader, own, hits);
            });
    }

    void Think()
    {
        // The state is a copy from the start of the update, so a unit makes at most one transition
        // per frame. WaitRun has no branch here: the unit rests until AiPart sets Run. A lock
        // holds up judging and watching but not the step from Wait to Judge.
        world.Query<AiData, AiBrainStateData>().Each(
            [&](Entity unit, const AiData& data, AiBrainStateData brain) {
                const bool isLocked = world.Has<AiLockStateData>(unit);
                if (brain.state == AiBrainState::Wait && !world.Has<AiWaitGroupData>(unit))
                    Enter(unit, AiBrainState::Judge);
                else if (brain.state == AiBrainState::Judge && !isLocked)
                    Judge(unit, data);
                else if (brain.state == AiBrainState::Run && !isLocked)
                    WatchRun(unit, data);
            });
    }

private:
    using Hits = std::vector<CastHitsData>;

    // Only if the unit has not been stopped meanwhile, which a new record would undo.
    template <class Record>
    void Set(Entity unit, Record record)
    {
        // The record is moved into the closure because this runs later, when the caller's
        // variables are gone.
        commands.Run(0, unit, [record = std::move(record)](EntityWorld& later, Entity same) {
            if (later.Has<AiData>(same))
                later.Set(same, record);
        });
    }
    template <class Record>
    void Remove(Entity unit)
    {
        commands.Remove<Record>(0, unit);
    }
    void Enter(Entity unit, AiBrainState state) { Set(unit, AiBrainStateData{state}); }

    // Within the scan radius. One at distance 0 gives way to any later one.
    Entity NearestPartner(Entity unit, std::span<const Entity> others) const
    {
        Entity best;
        int32_t least = 0;
        for (const Entity other : others)
        {
            const EntityData* theirs = world.Find<EntityData>(other);
            if (!theirs || !theirs->IsPartner(world.Get<EntityData>(unit)))
                continue;
            const int32_t distance = AiJudge::GetDistance(world, unit, other);
            // A least of 0 stands for nothing found yet. With radius 8 and distances 7, 9 and 4,
            // the 7 is taken, the 9 is out of range and the 4 replaces the 7. Of two equal
            // distances above 0 the earlier stays.
            if (distance <= world.Get<AiData>(unit).scanRadius && (distance < least || least == 0))
            {
                best = other;
                least = distance;
            }
        }
        return best;
    }

    void ReadScan(Entity leader, const EntityData& own, const Hits& hits)
    {
        std::vector<AiTargetBuffer> targets;
        std::vector<AiEnemyBuffer> enemies;
        std::vector<AiPartnerBuffer> partners;
        size_t members = 0;
        for (const auto [entity] : hits)
        {
            const EntityData* other = world.Find<EntityData>(entity);
            if (!other)
                continue;
            targets.push_back({entity});
            if (own.IsEnemy(*other))
            {
                enemies.push_back({entity});
                continue;
            }
            // Whoever is not an enemy counts as a partner, so the enemies and partners together
            // make up the targets.
            partners.push_back({entity});
            const AiData* data = world.Find<AiData>(entity);
            members += data && data->group == leader;
        }
        // A group dissolves when less than half of the partners around belong to it.
        if (members < partners.size() / 2)
        {
            Remove<AiGroupData>(leader);
            Set(leader, AiWaitGroupData());
        }
        else
            Set(leader, AiGroupData{now});
        Set(leader, std::move(targets));
        Set(leader, std::move(enemies));
        Set(leader, std::move(partners));
        // This makes room for the next scan, since Scan passes over leaders that still have hits.
        Remove<Hits>(leader);
    }

    void Judge(Entity unit, const AiData& data)
    {
        const AiSelectData select = world.Get<AiSelectData>(unit);
        // The filter is set after a full round or a choice and makes the unit pause for a second.
        // With time 10, it returns at 10.5 and goes on at 11. With the filter off, the next
        // command is tried in the next update.
        if (select.filter && select.time > secondAgo)
            return;
        const Entity leader = data.group == Entity() ? unit : data.group;
        // The leader has dissolved its group, was stopped, or joined another unit itself. The unit
        // waits for a new group before it is judged again.
        if (!world.Has<AiGroupData>(leader))
        {
            Set(unit, AiWaitGroupData());
            return Enter(unit, AiBrainState::Wait);
        }
        const Ai* ai = ObjectOfEntity<Ai>(world, unit);
        // Until the leader's first scan has been read there is nothing to judge by. The state
        // stays Judge, so the unit tries again in the next update.
        if (!ai || !world.Has<std::vector<AiTargetBuffer>>(leader))
            return;
        // A stored index can be out of range, as when IndexAfter gives -1 for the first command.
        // It then starts again at 0.
        const int32_t index = select.commandIndex <= data.maxIndex && ai->GetCommand(select.commandIndex)
                                  ? select.commandIndex
                                  : 0;
        const AiCommand* command = ai->GetCommand(index);
        if (!command)
            return;

        const std::optional<Entity> target = TargetFor(*command, unit, leader);
        // One command is tried per update. With maxIndex 2, a failure at 0 leads to 1 without a
        // pause, and a failure at 2 leads back to 0 with one.
        if (!target)
            return Set(unit,
                       AiSelectData{index >= data.maxIndex ? 0 : index + 1, index >= data.maxIndex, now});
        // The command still runs from an earlier choice, so the unit goes back to watching it and
        // does not start it twice.
        if (command->executing)
            return Enter(unit, AiBrainState::Run);
        Enter(unit, AiBrainState::WaitRun);
        // WatchRun measures its second from this time, and HoldTarget compares later candidates
        // with this entity.
        Set(unit, AiLastCommandData{index, *target, now});
        Set(unit, AiSelectData{IndexAfter(*command), true, now});
    }

    // Empty when the command may not run; the null entity when it runs without a target.
    std::optional<Entity> TargetFor(const AiCommand& command, Entity unit, Entity leader) const
    {
        const auto candidates = command.isError ? std::nullopt : AiJudge(world, unit, leader).Judge(command);
        if (!candidates)
            return std::nullopt;
        if (candidates->empty())
            return Entity();
        const AiLastCommandData& last = world.Get<AiLastCommandData>(unit);
        // If this command was also the last choice, it may go on against the same entity only.
        // When another candidate has come to the front it is refused, and Judge moves on to the
        // next index.
        if (command.flag == AI_COMMAND_FLAG::HoldTarget && command.index == last.commandIndex &&
            candidates->front() != last.entity)
            return std::nullopt;
        return candidates->front();
    }

    static int32_t IndexAfter(const AiCommand& command)
    {
        // For command 2 the flags give 1, 3 and 2 in this order, and another flag gives 0. The
        // result may lie outside the list, which Judge puts right.
        switch (command.flag)
        {
        case AI_COMMAND_FLAG::OnlyOnceReturn:
            return command.index - 1;
        case AI_COMMAND_FLAG::OnlyOnceContinue:
            return command.index + 1;
        case AI_COMMAND_FLAG::HoldTarget:
            return command.index;
        default:
            return 0;
        }
    }

    void WatchRun(Entity unit, const AiData& data)
    {
        // A choice stands for at least a second. After that the unit is judged again even if the
        // command still runs.
        if (world.Get<AiLastCommandData>(unit).time > secondAgo)
            return;
        Enter(unit, AiBrainState::Judge);
        // A unit without a leader has nobody to lose. A member looks for a new group when its
        // leader no longer leads or is not within the scan radius.
        const bool isWithGroup =
            data.group == Entity() || (world.Has<AiGroupData>(data.group) &&
                                       AiJudge::GetDistance(world, unit, data.group) < data.scanRadius);
        if (!isWithGroup)
            Set(unit, AiWaitGroupData());
    }

    EntityWorld& world;
    // Queuing keeps the records from changing while the queries walk over them. This member must
    // stay below world, and secondAgo below now, because each is initialised from the one before
    // it.
    EntityCommands& commands = world.At(EntityWorld::Moment::NextInitialisation);
    const double now = Clock::GameTime();
    const double secondAgo = now - 1;
};

}}

void AiSystem::OnUpdate(EntityWorld& world)
{
    Qel::AiPass pass(world);
    pass.FormGroups();
    pass.Scan();
    pass.Think();
}

std::vector<std::type_index> AiSystem::After() const
{
    return {typeid(AiExecSystem)};
}

std::vector<std::type_index> AiSystem::Before() const
{
    return {typeid(MoveSystem)};
}
