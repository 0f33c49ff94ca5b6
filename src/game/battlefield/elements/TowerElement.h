#pragma once

#include "game/battlefield/elements/BuildElement.h"
#include "game/objects/bases/BaseEngine.h"
#include "game/objects/parts/AimPart.h"

class TowerSkin;
struct LocalTransform;

namespace Qel::MapData::Strategy {
struct ReadyMessage;
}

namespace Velkarn::Elements {

// A build with a turret that aims before it fires, and that can ready a cast for a later event to confirm.
class TowerElement : public BuildElement, public Qel::Aim, public Qel::BaseEngine::Notice
{
public:
    using ReadyMessage = Qel::MapData::Strategy::ReadyMessage;

    static const FieldTable& Fields();

    // The cast that waits for its confirmation.
    Qel::PoolRef<Qel::BaseEngine> readyEngine;

    // None while its skin has no turret.
    ::TowerSkin* TowerSkin() const;
    Qel::AimPart& AimPart() const;

    // These turn the turret at once, unless it is aiming.
    void LookAt(const Qel::EngineObject& target) { LookAt(target.GetPosition()); }
    void LookAt(Vec3f point);
    void SetAngle(float degrees);
    SceneObject* GetOrigin(const Qel::Skill& skill) const;

    void Attack(const SkillMessage& message);
    void ReadyAttack(const ReadyMessage& message);
    void ConfrimAttack(const SkillMessage& message);
    void CancelAttack();

    void UpdateData(const std::shared_ptr<Build>& build, const UpdateResult& result) override;
    void OnMessage(const EventMessage& message) override;
    void Show() override;
    void Hide() override;

    float GetAimRotateSpeed() const override { return 2; }
    Entity GetAimEntity() const override { return aimEntity; }
    Entity GetEntity() const override { return BuildElement::GetEntity(); }
    Vec3f GetPosition() const override { return BuildElement::GetPosition(); }
    Quat GetRotation() const override { return BuildElement::GetRotation(); }
    Vec3f GetAimPosition() const override;
    Quat GetAimRotation() const override;
    void SetAimPosition(Vec3f position) override;
    void SetAimRotation(Quat rotation) override;

    void Start(const Qel::Skill&) override { Log("Cast Start"); }
    void End(const Qel::Skill&) override { Log("Cast End"); }
    void Ready(const Qel::Skill&) override { Log("Cast Ready"); }
    void Stop(const Qel::Skill&) override { Log("Cast Stop"); }
    void Cancel(const Qel::Skill&) override { Log("Cast Cancel"); }
    using BuildElement::Cancel;

protected:
    // Only the aim part turns this turret.
    void OnCast(Qel::BaseEngine& engine, const Qel::Skill& skill, const Direct* direct) override
    {
        BattleElement::OnCast(engine, skill, direct);
    }
    void InitEntity() override;
    void OnInit() override;
    void OnRecovery() override;
    void OnDestroyEntity() override;
    void Step() override;

private:
    void AimAndCast(Qel::BaseEngine& engine);
    void IgniteAimingCast(bool withNotice);
    void CancelAimingCast();
    void StopAiming();
    void TurnTurret();
    LocalTransform& AimTransform() const;

    Ref<Qel::AimPart> aimPart;
    OwnedEntity aimEntity;
    // The cast that waits for the turret to turn.
    Qel::PoolRef<Qel::BaseEngine> aimingEngine;
};

}
