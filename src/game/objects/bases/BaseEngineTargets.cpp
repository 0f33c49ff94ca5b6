/*
 * Keeps what a cast aims at (single targets, positions, or a list of changes per target) and
 * carries it to those targets. The list is shared and runs in step with isSigned, which marks the
 * targets that have been told of the coming change by SignTargets. HitTargets and HitTarget apply
 * the changes and withdraw those marks, while the CastTarget overloads instead write a request on
 * the skill's entity for the entity systems to answer. Calls to a target may lead back into this
 * engine, so the loops hold their own pointer to the list and compare it with the member.
 */
#include "engine/tree/entities/EntityWorld.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/bases/BaseEngine.h"
#include "game/objects/entities/CastData.h"

#include <algorithm>

// What a cast aims at, and how it reaches its targets.
namespace Qel {

BaseEngine& BaseEngine::Set(std::span<Life* const> newTargets)
{
    // Once the cast is over, its targets stay as they were and the call changes nothing.
    if (!IsOver())
        targets.assign(newTargets.begin(), newTargets.end());
    return *this;
}

BaseEngine& BaseEngine::Set(std::span<const Vec3f> newPositions)
{
    if (!IsOver())
        positions = std::vector(newPositions.begin(), newPositions.end());
    return *this;
}

BaseEngine& BaseEngine::Set(float readySeconds)
{
    extraReadyTime = readySeconds;
    return *this;
}

BaseEngine& BaseEngine::Set(LifeChange change)
{
    std::vector<LifeChange> one;
    one.push_back(std::move(change));
    return Set(std::move(one));
}

BaseEngine& BaseEngine::Set(std::vector<LifeChange> changes)
{
    if (IsOver())
        return *this;
    // The old marks must go while isSigned still matches the old list. After the swap their
    // targets could no longer be found, and would keep a sign that nobody takes back.
    UnsignAll();
    auto list = std::make_shared<std::vector<TargetChange>>();
    for (LifeChange& change : changes)
        list->push_back({change.target.Get(), std::move(change.changes)});
    // One mark for each entry, all unset: a new list is unsigned until SignTargets runs.
    isSigned.assign(list->size(), false);
    targetChanges = std::move(list);
    return *this;
}

std::span<const Vec3f> BaseEngine::Positions() const
{
    return positions ? *positions : std::span<const Vec3f>();
}

Vec3f BaseEngine::GetPosition() const
{
    // Positions() is empty both when none were set and when an empty list was set, so front() is
    // reached only with an element there.
    return Positions().empty() ? Vec3f() : positions->front();
}

Life* BaseEngine::GetTarget() const
{
    // Targets set directly go before those of the change list. If the first of them no longer
    // exists the result is null, without a look at the list.
    if (!targets.empty())
        return targets.front().Get();
    return HasTargetChanges() ? targetChanges->front().target.Get() : nullptr;
}

int32_t BaseEngine::GetNumber() const
{
    return self ? self->GetNumber() : 0;
}

int32_t BaseEngine::GetTotal() const
{
    return self ? self->GetTotal() : 0;
}

SceneObject* BaseEngine::GetOrigin() const
{
    const CastSkin* skin = self ? self->GetCastObject() : nullptr;
    return skin ? skin->GetOrigin(*skill) : nullptr;
}

SceneObject* BaseEngine::GetOrigin(int32_t member) const
{
    const CastSkin* skin = self ? self->GetCastObject(member) : nullptr;
    return skin ? skin->GetOrigin(*skill) : nullptr;
}

SceneObject* BaseEngine::GetHit() const
{
    Life* target = GetTarget();
    return target ? target->GetHit(Caster()) : nullptr;
}

SceneObject* BaseEngine::GetHit(int32_t member) const
{
    Life* target = GetTarget();
    return target && self ? target->GetHit(member, Caster()) : nullptr;
}

SceneObject* BaseEngine::GetEffect(SceneObject* parent) const
{
    if (skill->effect.empty())
        return nullptr;
    // With the effect "Burn" and the key "big" the name is "Skill/Burn/big"; without a key it is
    // "Skill/Burn".
    std::string name = "Skill/" + skill->effect;
    if (!key.empty())
        name.append("/").append(key);
    return ObjectService::single()->MakeEffect(name, parent ? parent : &Object());
}

bool BaseEngine::CheckTargets() const
{
    // A cast without a list passes, and so does an empty list. Otherwise one vanished target is
    // enough to fail.
    if (!targetChanges)
        return true;
    Log("CheckTargets", "{0}", targetChanges->size());
    return std::ranges::all_of(*targetChanges, [](const TargetChange& each) { return bool(each.target); });
}

void BaseEngine::SignTargets()
{
    const auto list = targetChanges;
    if (!list)
        return;
    Log("SignTargets", "{0}", list->size());
    // If a target's reaction replaces the list, the loop ends, because i and isSigned would then
    // belong to different lists.
    for (size_t i = 0; i < list->size() && list == targetChanges; i++)
        if (Life* target = (*list)[i].target.Get(); target && !isSigned[i])
        {
            // Marked before the call, so that an Unsign from within it finds the mark and balances
            // the count.
            isSigned[i] = true;
            target->SignChange(Caster(), *skill, 1);
        }
}

void BaseEngine::Unsign(size_t index)
{
    if (!isSigned[index])
        return;
    // Cleared first, so that a nested call cannot take the sign back twice. The mark is cleared
    // even if the target is gone.
    isSigned[index] = false;
    if (Life* target = (*targetChanges)[index].target.Get())
        target->SignChange(Caster(), *skill, -1);
}

void BaseEngine::UnsignAll()
{
    for (size_t i = 0; targetChanges && i < targetChanges->size(); i++)
        Unsign(i);
}

void BaseEngine::HitTargets()
{
    if (phase == Phase::Ended)
        return;
    // If the caster or a target cancels the cast meanwhile, this loop still applies each change, and only
    // once.
    const auto list = targetChanges;
    // Tells after the loop whether a reaction has started another cast, whose applying flag must
    // then be left alone.
    const uint32_t number = castNumber;
    applying = true;
    if (self)
        self->OnHit(*skill, time);
    if (list)
        Log("HitTargets", "{0}", list->size());
    for (size_t i = 0; list && i < list->size(); i++)
    {
        const TargetChange& each = (*list)[i];
        Log("HitTargets", "{0} {1}", list->size(), each.changes.size());
        // The target is looked up again for each change, since the one before may have destroyed
        // it.
        for (const Change::Holder& change : each.changes)
            if (Life* target = each.target.Get())
                target->OnChange(*change);
        // If the list was replaced meanwhile, Set has already withdrawn its signs, and i would
        // point into the new one.
        if (list == targetChanges)
            Unsign(i);
    }
    if (number == castNumber)
        applying = false;
}

void BaseEngine::HitTarget(int32_t index, bool hit)
{
    const auto list = targetChanges;
    // The caster hears of the hit with the first change only, not with each later index.
    if (index == 0 && self && phase != Phase::Ended)
        self->OnHit(*skill, time);
    if (!list)
        return;
    Log("HitTarget", "{0} {1}", list->size(), index);
    for (size_t i = 0; i < list->size() && list == targetChanges; i++)
    {
        const TargetChange& each = (*list)[i];
        Log("HitTarget", "{0} {1} {2}", list->size(), each.changes.size(), index);
        if (size_t(index) >= each.changes.size())
            return;
        if (hit && each.target)
            each.target->OnChange(*each.changes[index]);
        // The sign goes with the last change, even when hit is false: of three changes, index 2
        // withdraws it.
        if (size_t(index) + 1 == each.changes.size() && list == targetChanges)
            Unsign(i);
    }
}

void BaseEngine::CastTarget(Vec3f position)
{
    // Start and end are the same, so the sphere stands still. With a power of 1 and a range of 4
    // its radius is (1 + 1) * 4 = 8.
    if (entity && skill->range >= 1)
        ObjectService::EntityManager().Set(entity, CastColliderData{ColliderType::Sphere, position, position,
                                                                    (power + 1) * float(skill->range)});
}

void BaseEngine::CastTarget(Vec3f start, Vec3f end)
{
    if (entity)
        ObjectService::EntityManager().Set(entity, CastRayData{.Start = start, .End = end, .multiple = true});
}

void BaseEngine::CastTarget(std::span<const Entity> entities)
{
    if (!entity || entities.empty())
        return;
    std::vector<CastTargetsData> buffer;
    for (const Entity target : entities)
        buffer.push_back({target});
    ObjectService::EntityManager().Set(entity, std::move(buffer));
}

void BaseEngine::CastTarget(Entity target)
{
    if (entity)
        ObjectService::EntityManager().Set(entity, CastTargetData{target});
}

EntityType BaseEngine::CheckEntity(Entity other) const
{
    const EntityWorld& world = ObjectService::EntityManager();
    const Entity own = self ? self->GetEntity() : Entity();
    EntityType type;
    // Something without EntityData is terrain, a shield or nothing of interest. A shield is
    // replaced by its master, so the caster's own shield gives both self and shield.
    if (other != own && !world.Has<EntityData>(other))
    {
        type.terrain = world.Has<TerrainData>(other);
        const ShieldData* shield = world.Find<ShieldData>(other);
        if (type.terrain || !shield)
            return type;
        type.shield = true;
        other = shield->master;
    }
    type.self = self && other == own;
    const EntityData* ours = world.Find<EntityData>(own);
    const EntityData* theirs = world.Find<EntityData>(other);
    // Partner and enemy both stay false for the caster itself, or when either side has no
    // EntityData.
    if (!type.self && ours && theirs)
    {
        type.partner = ours->IsPartner(*theirs);
        type.enemy = ours->IsEnemy(*theirs);
    }
    return type;
}

}
