/*
 * Decides whether a command may run, and on whom, by narrowing lists of entities. Judge tries the
 * prerequisite lists in turn. OnCheck walks one list: Candidates supplies the entities, ValueOf
 * measures them, and the two helpers at the top compare values and counts. What has been seen is
 * read from the leader's buffers, while distances are measured from the unit itself. The world is
 * read and not changed.
 */
#include "game/skills/ai/AiJudge.h"

#include "engine/base/maths/Rounding.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "framework/core/interfaces/GameObjects.h"
#include "game/skills/ObjectOfEntity.h"
#include "game/skills/ai/AiData.h"

#include <algorithm>

namespace Qel {

namespace {

bool IsWantedCount(const AiPrerequisite& prerequisite, size_t count)
{
    // A positive number is a minimum: with 2, counts of 2 and 3 pass and 1 fails. A negative
    // number passes whatever the count, which needs the signed cast: compared as size_t, -1 would
    // turn into a huge number.
    return prerequisite.number == 0 ? count == 0 : int64_t(count) >= prerequisite.number;
}

bool IsWantedValue(const AiPrerequisite& prerequisite, int32_t value)
{
    switch (prerequisite.filter)
    {
    case AiPrerequisiteCompute::EQUAL:
        return value == prerequisite.value;
    case AiPrerequisiteCompute::GREATER:
        return value > prerequisite.value;
    case AiPrerequisiteCompute::LESS:
        return value < prerequisite.value;
    case AiPrerequisiteCompute::GREATER_EQUAL:
        return value >= prerequisite.value;
    case AiPrerequisiteCompute::LESS_EQUAL:
        return value <= prerequisite.value;
    }
    // A filter code outside the five cases accepts the value, so the prerequisite then tests
    // counts alone.
    return true;
}

}

int32_t AiJudge::GetDistance(const EntityWorld& world, Entity source, Entity target)
{
    const auto *from = world.Find<LocalTransform>(source), *to = world.Find<LocalTransform>(target);
    // The 0 for a missing transform looks the same as two entities in one place, so a caller
    // cannot tell them apart.
    return from && to ? TruncToInt32(RoundEven(Distance(from->position, to->position))) : 0;
}

std::optional<std::vector<Entity>> AiJudge::Judge(const AiCommand& command) const
{
    // The first list that holds decides the target, so the order of the lists matters. A command
    // without lists does not hold. An empty vector is still a success, for instance when number is
    // 0 and there are no candidates.
    for (const AiPrerequisiteList& list : command.prerequisites)
        if (auto result = OnCheck(list))
            return result;
    return std::nullopt;
}

std::optional<std::vector<Entity>> AiJudge::OnCheck(const AiPrerequisiteList& list) const
{
    struct InfoValue
    {
        Entity entity;
        int32_t value;
    };
    std::vector<Entity> candidates;
    for (const AiPrerequisite& prerequisite : list.prerequisites)
    {
        // A prerequisite with a target of its own starts afresh, and the earlier ones then act as
        // plain conditions. With another target code it goes on with the survivors of the one
        // before.
        candidates = Candidates(prerequisite.target, std::move(candidates));
        if (!IsWantedCount(prerequisite, candidates.size()))
            return std::nullopt;
        std::vector<InfoValue> kept;
        for (const Entity candidate : candidates)
            if (const int32_t value = ValueOf(prerequisite, candidate); IsWantedValue(prerequisite, value))
                kept.push_back({candidate, value});
        if (!IsWantedCount(prerequisite, kept.size()))
            return std::nullopt;

        // Equal values keep their order. Ascending values 7, 3, 3 put the first 3 in front, and
        // the front is what AiSystem takes as the target.
        if (prerequisite.sort == AiPrerequisiteSort::Asc)
            std::ranges::stable_sort(kept, std::less(), &InfoValue::value);
        else if (prerequisite.sort == AiPrerequisiteSort::Desc)
            std::ranges::stable_sort(kept, std::greater(), &InfoValue::value);
        candidates.resize(kept.size());
        std::ranges::transform(kept, candidates.begin(), &InfoValue::entity);
    }
    return candidates;
}

template <class Element>
std::vector<Entity> AiJudge::Seen() const
{
    std::vector<Entity> seen;
    // The buffer comes from an earlier scan, so entities that have no EntityData now are dropped.
    // A leader without a buffer gives an empty list.
    if (const auto* buffer = world.Find<std::vector<Element>>(leader))
        for (const Element& each : *buffer)
            if (world.Has<EntityData>(each.entity))
                seen.push_back(each.entity);
    return seen;
}

std::vector<Entity> AiJudge::Candidates(AiPrerequisiteTarget target, std::vector<Entity> previous) const
{
    switch (target)
    {
    case AiPrerequisiteTarget::TARGET:
        return Seen<AiTargetBuffer>();
    case AiPrerequisiteTarget::ENEMY:
        return Seen<AiEnemyBuffer>();
    case AiPrerequisiteTarget::PARTNER:
        return Seen<AiPartnerBuffer>();
    case AiPrerequisiteTarget::SELF:
        return {unit};
    case AiPrerequisiteTarget::MASTER:
    {
        const Entity master = world.Get<EntityData>(unit).master;
        return world.Exists(master) ? std::vector{master} : std::vector<Entity>();
    }
    default:
        return previous;
    }
}

int32_t AiJudge::ValueOf(const AiPrerequisite& prerequisite, Entity candidate) const
{
    if (prerequisite.type == AI_INFO::Attr)
    {
        const DataObject* object = ObjectOfEntity<DataObject>(world, candidate);
        return object && object->GetAttr() ? object->GetAttr()->GetWithId(prerequisite.select) : 0;
    }
    if (prerequisite.type != AI_INFO::Base)
        return 0;
    if (AI_BASE_SELECT(prerequisite.select) == AI_BASE_SELECT::DISTANCE)
        return GetDistance(world, unit, candidate);
    // For NUMBER each candidate measures 1, so the counting is left to the number field.
    return AI_BASE_SELECT(prerequisite.select) == AI_BASE_SELECT::NUMBER ? 1 : 0;
}

}
