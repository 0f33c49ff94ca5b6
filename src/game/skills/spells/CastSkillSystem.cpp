/*
 * Turns the target records on engine entities into OnSkill calls in two passes. The first reads
 * the four record types, keeps the landings that are allowed and removes the records. The second
 * makes the calls, so OnSkill runs when no query is being walked.
 */
#include "game/skills/spells/CastSkillSystem.h"

#include "engine/base/Log.h"
#include "framework/core/interfaces/GameObjects.h"
#include "game/objects/entities/AllowCast.h"
#include "game/objects/services/EngineService.h"
#include "game/skills/ObjectOfEntity.h"

namespace {

// Holds copies, because the record it came from is removed before the call is made.
struct SkillLanding
{
    Entity target;
    Qel::OnSkillsData cast;
};

// Presents a single request as a span of one, so that GatherLandings can loop over both forms. The
// span points into the record and must not outlive it.
std::span<const Qel::CastTargetData> TargetsIn(const Qel::CastTargetData& request)
{
    return {&request, 1};
}

template <class Element>
std::span<const Element> TargetsIn(const std::vector<Element>& buffer)
{
    return buffer;
}

template <class Record>
void GatherLandings(EntityWorld& world, std::vector<SkillLanding>& landings)
{
    world.Query<Record, Qel::SkillData>().Each([&](const Record& record, const Qel::SkillData& skill) {
        // Without data for the caster nothing lands, but the record is still removed below.
        const auto* caster = world.Find<Qel::EntityData>(skill.master);
        for (const auto& each : TargetsIn(record))
        {
            const auto* target = world.Find<Qel::EntityData>(each.entity);
            const auto* life = world.Find<Qel::LifeEntityData>(each.entity);
            if (caster && target && life && life->isLive &&
                Qel::EngineTools::AllowCast(skill, *caster, *target))
                landings.push_back({each.entity, {skill.skillId, skill.master, skill.power, skill.time}});
        }
    });
    // At once: a removal in the next frame would also take a request that a sustained cast wrote meanwhile.
    for (const Entity engine : world.Query<Record, Qel::SkillData>().Entities())
        world.Remove<Record>(engine);
}

}

void CastSkillSystem::OnUpdate(EntityWorld& world)
{
    std::vector<SkillLanding> landings;
    GatherLandings<Qel::CastTargetData>(world, landings);
    GatherLandings<std::vector<Qel::CastTargetsData>>(world, landings);
    GatherLandings<std::vector<Qel::CastHitsData>>(world, landings);
    GatherLandings<std::vector<Qel::RayHitsData>>(world, landings);

    for (const auto& [entity, cast] : landings)
    {
        // An earlier OnSkill in this loop may have removed a target or caster, so both are looked
        // up just before each call.
        auto* target = Qel::ObjectOfEntity<Qel::Life>(world, entity);
        auto* caster = Qel::ObjectOfEntity<Qel::DataObject>(world, cast.entity);
        const auto skill = Qel::EngineService::single()->GetSkill(cast.skillId);
        if (target && caster && skill)
            RunGuarded("skill binding", [&] { target->OnSkill(caster, *skill, cast.power, cast.time); });
    }
}
