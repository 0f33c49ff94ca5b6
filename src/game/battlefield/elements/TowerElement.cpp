/*
 * Carries out the casts of a build whose turret has to turn before it fires. Messages become
 * engines; one with a point or a target waits in aimingEngine while aimPart turns, and the
 * callbacks of aimPart then ignite or cancel it. A cast of type Ready is held in readyEngine as
 * well, so one engine can sit in both slots until it is confirmed or cancelled. The turning itself
 * happens on a separate entity, whose rotation is copied to the skin. OnInit and InitEntity must
 * have run first, since the rest uses aimPart and aimEntity unchecked.
 */
#include "game/battlefield/elements/TowerElement.h"

#include "engine/base/Log.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "engine/tree/entities/EntityWorld.h"
#include "framework/client/logic/map/EventMessage.h"
#include "game/battlefield/skins/TowerSkin.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/rules/battle/Global.h"
#include "game/rules/payloads/MessageEvent.h"
#include "game/rules/payloads/Messages.h"
#include "game/rules/props/FieldKeys.h"
#include "game/rules/things/Build.h"

namespace Velkarn::Elements {

const FieldTable& TowerElement::Fields()
{
    static const FieldTable table = FieldTable::Of<TowerElement>("TowerElement").Base<BuildElement>();
    return table;
}

TowerSkin* TowerElement::TowerSkin() const
{
    return dynamic_cast<::TowerSkin*>(BuildSkin());
}

Qel::AimPart& TowerElement::AimPart() const
{
    return *aimPart;
}

void TowerElement::InitEntity()
{
    BuildElement::InitEntity();
    // An entity from an earlier call is kept, but its pose is set back to the position of the
    // build either way.
    if (!aimEntity)
        aimEntity = OwnedEntity::Create();
    Qel::ObjectService::EntityManager().Set(aimEntity, LocalTransform{GetPosition(), 1, {}});
}

void TowerElement::OnInit()
{
    BuildElement::OnInit();
    aimPart = Object().FindOrAdd<Qel::AimPart>();
    aimPart->Init(*this);
}

void TowerElement::OnRecovery()
{
    CancelAttack();
    BuildElement::OnRecovery();
}

void TowerElement::OnDestroyEntity()
{
    // Once reset, AimTransform has nothing to read until InitEntity creates a new entity.
    aimEntity.Reset();
    BuildElement::OnDestroyEntity();
}

LocalTransform& TowerElement::AimTransform() const
{
    // This is a reference to the component itself, so the setters below change the pose by writing
    // through it.
    return Qel::ObjectService::EntityManager().Get<LocalTransform>(aimEntity);
}

Vec3f TowerElement::GetAimPosition() const
{
    return AimTransform().position;
}

Quat TowerElement::GetAimRotation() const
{
    return AimTransform().rotation;
}

void TowerElement::SetAimPosition(Vec3f position)
{
    AimTransform().position = position;
}

void TowerElement::SetAimRotation(Quat rotation)
{
    AimTransform().rotation = rotation;
}

void TowerElement::LookAt(Vec3f point)
{
    // The height of the point is dropped: (3, 7, 4) seen from a build at the origin gives the
    // direction (3, 0, 4). While aimPart is aiming it owns the rotation, so a look from outside is
    // ignored.
    const std::optional<Quat> rotation = TryLookRotation(Vec3f{point.x, 0, point.z} - GetPosition());
    if (aimPart->IsAiming() || !rotation)
        return;
    SetAimRotation(*rotation);
    TurnTurret();
}

void TowerElement::TurnTurret()
{
    if (::TowerSkin* turret = TowerSkin())
        turret->Look(GetAimRotation());
}

void TowerElement::SetAngle(float degrees)
{
    if (::TowerSkin* turret = TowerSkin())
        turret->SetAngle(degrees);
}

SceneObject* TowerElement::GetOrigin(const Qel::Skill& skill) const
{
    const Qel::CastSkin* castSkin = GetCastObject();
    return castSkin ? castSkin->GetOrigin(skill) : nullptr;
}

void TowerElement::Show()
{
    BuildElement::Show();
    aimPart->Follow();
}

void TowerElement::Hide()
{
    BuildElement::Hide();
    // A hidden tower gives up the cast that waits for the turret. A readied cast that was already
    // ignited stays in readyEngine.
    StopAiming();
}

void TowerElement::Step()
{
    BuildElement::Step();
    if (!aimPart->IsAiming())
        return;
    // The part changes the rotation first and the skin copies it after. As IsAiming is not asked
    // again in between, the rotation of the last aiming step reaches the skin too.
    aimPart->Step();
    TurnTurret();
}

void TowerElement::UpdateData(const std::shared_ptr<Build>& build, const UpdateResult& result)
{
    BuildElement::UpdateData(build, result);
    const auto& attackTarget = build->BattleProp.AttackTarget;
    // Without the check for a changed field, an update of something else would cancel the waiting
    // cast and start the aim anew.
    if (!attackTarget || !result.IsChangeField(Qel::MapData::Strategy::DefineType::AttackTarget))
        return;
    if (Qel::Life* target = Qel::BigGameService::single()->FindTarget(*attackTarget);
        target && target->IsLive())
    {
        CancelAimingCast();
        // No callbacks are given, so this merely turns the turret towards the target and starts no
        // cast.
        aimPart->Target(target, nullptr, nullptr);
    }
}

void TowerElement::OnMessage(const EventMessage& message)
{
    namespace Event = Qel::MapData::Strategy::MessageEvent;
    BuildElement::OnMessage(message);
    ::Log::Warning("Build id->{0} index->{1} Event: {2}", GetId(), index, EventName(message.Event));
    if (!show)
        return;
    if (message.Event == Event::Attack)
    {
        const SkillMessage attack = ReadSkillMessage(message.Content);
        // With skill 12 readied, an attack with skill 12 confirms that cast, while one with skill
        // 13 starts a cast of its own.
        const bool isReadied = readyEngine && readyEngine->skill->refInfo.id == attack.SkillId;
        isReadied ? ConfrimAttack(attack) : Attack(attack);
    }
    else if (message.Event == Event::ReadyBehavior)
    {
        ReadyMessage readied;
        Qel::MapData::DefineBaseType::Parse(readied, message.Content);
        ReadyAttack(readied);
    }
    else if (message.Event == Event::BreakBehavior)
        CancelAttack();
    else if (message.Event == Event::Destroy)
        StopAiming();
}

void TowerElement::Attack(const SkillMessage& message)
{
    const SkillPtr skill = FindSkill("Attack", message.SkillId, message.DirectId);
    if (!skill)
        return;
    Changes changes = CollectChanges("Attack", message);
    LogCounts(changes.size(), message.TargetList.size(), message.PositionList.size(), *skill);
    std::vector<Vec3f> points = Global::MessageToPositions(message.PositionList);
    // A skill that needs a position may come without one. The place of the first changed target
    // then stands in, so two changes and no points give one point.
    if (points.empty() && !changes.empty() && skill->caseNeed == Qel::SkillCastNeed::Position)
        points.push_back(changes.front().target->GetPosition());
    // Points win over targets for the aim, and the changes still travel with the engine. With
    // neither, nothing is cast.
    if (!points.empty())
        AimAndCast(MakeEngine(skill, points).Set(std::move(changes)));
    else if (!changes.empty())
        AimAndCast(MakeEngine(skill, std::move(changes)));
}

void TowerElement::ReadyAttack(const ReadyMessage& message)
{
    const SkillPtr skill = FindSkill("ReadyAttack", message.SkillId, message.DirectId);
    if (!skill)
        return;
    std::vector<Qel::Life*> targets;
    for (const auto& entry : message.TargetList)
        if (Qel::Life* target = FindLiveTarget("Ready Attack", entry))
            targets.push_back(target);
    LogCounts(targets.size(), message.TargetList.size(), message.PositionList.size(), *skill);
    // Sent points come first. A skill that needs no position takes the targets, even an empty
    // list, while one that needs a position is dropped if no live target can lend its own.
    if (!message.PositionList.empty())
        AimAndCast(MakeEngine(skill, Global::MessageToPositions(message.PositionList)));
    else if (skill->caseNeed != Qel::SkillCastNeed::Position)
        AimAndCast(MakeEngine(skill, targets));
    else if (!targets.empty())
        AimAndCast(MakeEngine(skill, std::array{targets.front()->GetPosition()}));
}

void TowerElement::ConfrimAttack(const SkillMessage& message)
{
    Log("ConfrimAttack");
    // The slot is emptied before the engine is used, so a second confirmation finds nothing to
    // confirm.
    Qel::BaseEngine* engine = std::exchange(readyEngine, {}).Get();
    if (!engine)
        return;
    // The changes must be in place before the engine is ignited or confirmed below.
    engine->Set(CollectChanges("ConfrimAttack", message));
    // The turret may still be turning; a cast that is not ignited would miss its confirmation.
    if (engine == aimingEngine.Get())
        IgniteAimingCast(engine->HasPosition());
    engine->Confirm();
}

void TowerElement::CancelAttack()
{
    Log("CancelAttack");
    if (Qel::BaseEngine* engine = std::exchange(readyEngine, {}).Get())
        engine->Cancel();
}

void TowerElement::AimAndCast(Qel::BaseEngine& engine)
{
    constexpr int32_t buffPlan = 5;
    // The cast is stored before the turret turns, so that a confirmation which arrives during the
    // turn can find it. A cast readied earlier is cancelled, as there is one slot.
    if (engine.skill->castType == Qel::SkillCastType::Ready)
        if (Qel::BaseEngine* earlier = std::exchange(readyEngine, &engine).Get())
            earlier->Cancel();
    // This plan skips the turning and leaves a cast that is already waiting for the turret alone.
    if (engine.skill->skillPlan == buffPlan)
        return engine.Ignition(this);
    const bool atPoint = engine.HasPosition();
    if (!atPoint && !engine.HasTarget())
        return engine.Ignition();

    // The slot must be free before it takes the new engine, or the earlier one would be neither
    // ignited nor cancelled.
    CancelAimingCast();
    aimingEngine = &engine;
    // Both callbacks go through aimingEngine instead of holding the engine. If a confirmation or a
    // cancel has emptied the slot, they do nothing.
    const auto success = [this, atPoint] { IgniteAimingCast(atPoint); };
    const auto fail = [this] { CancelAimingCast(); };
    if (atPoint)
        aimPart->Position(engine.GetPosition(), success, fail);
    else
        aimPart->Target(engine.GetTarget(), success, fail);
}

void TowerElement::IgniteAimingCast(bool withNotice)
{
    if (Qel::BaseEngine* engine = std::exchange(aimingEngine, {}).Get())
        withNotice ? engine->Ignition(this) : engine->Ignition();
}

void TowerElement::CancelAimingCast()
{
    if (Qel::BaseEngine* engine = std::exchange(aimingEngine, {}).Get())
        engine->Cancel();
}

void TowerElement::StopAiming()
{
    // The cast is cancelled before the aim is cleared, so a callback that came out of Clear would
    // find the slot empty.
    CancelAimingCast();
    aimPart->Clear();
}

}
