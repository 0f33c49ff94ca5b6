/*
 * Answers the Control, Life and Cast interfaces with fixed or empty values, so that a test can
 * create a fighter directly, without a service or a scene object. Position, identity, cast radius,
 * life and master are plain fields that the test sets and the getters hand back. The callbacks for
 * skills, buffs and changes do nothing until a derived class overrides them.
 */
#pragma once

#include "engine/tree/entities/Entity.h"
#include "framework/core/interfaces/GameObjects.h"

// A game object that does nothing of its own: derive from it what a test looks at.
class TestFighter : public Qel::Control, public Qel::Life, public Qel::Cast
{
public:
    bool IsAuto() const override { return false; }
    bool IsExist() const override { return true; }
    int32_t GetIndex() const override { return 0; }
    Value GetId() const override { return {}; }
    Entity GetEntity() const override { return {}; }
    std::string GetName() const override { return "fighter"; }

    float GetRadius() const override { return 0.5f; }
    float GetHeight() const override { return 1; }
    Vec3f GetPosition() const override { return position; }
    Quat GetRotation() const override { return {}; }
    // Only this setter moves the fighter. UpdatePosition drops its argument, and both ways of
    // turning do too, so GetRotation keeps returning the default.
    void SetPosition(Vec3f next) override { position = next; }
    void SetRotation(Quat) override {}
    void UpdatePosition(Vec3f) override {}
    void UpdateRotation(Quat) override {}
    SceneObject* GetSceneObject() const override { return nullptr; }

    Qel::ObjectAttrInf* GetAttr() const override { return nullptr; }
    // Identity alone decides the side: two new fighters both have 0 and are partners, and giving
    // one of them 1 makes them enemies. `other` must not be null.
    bool IsEnemy(const DataObject* other) const override { return GetIdentity() != other->GetIdentity(); }
    bool IsPartner(const DataObject* other) const override { return GetIdentity() == other->GetIdentity(); }
    int32_t GetIdentity() const override { return identity; }

    bool IsDebug() const override { return false; }
    DataObject* GetData() const override { return const_cast<TestFighter*>(this); }
    int32_t GetTotal() const override { return 1; }
    int32_t GetNumber() const override { return 1; }
    Qel::Skin* GetObject() const override { return nullptr; }
    Qel::Skin* GetObject(int32_t) const override { return nullptr; }

    Qel::Corvane::Logic::NetworkEsse* GetSync() const override { return nullptr; }
    // The master is a bare pointer that the fighter does not own, so a test must keep it alive for
    // as long as it may be asked for.
    Control* GetMaster() const override { return master; }
    bool IsPlayer() const override { return false; }
    void OnReady() override {}
    void OnFinish() override {}
    void OnMessage(Control*, uint8_t, uint8_t, int32_t) override {}

    bool IsLive() const override { return isLive; }
    // Birth and Die leave `isLive` alone; a test that needs a dead fighter sets the field itself.
    void Birth() override {}
    void Die() override {}
    SceneObject* GetHit(Cast*) override { return nullptr; }
    SceneObject* GetHit(int32_t, Cast*) override { return nullptr; }
    void OnSkill(DataObject*, const Qel::Skill&, float, int32_t) override {}
    void OnBuff(DataObject*, const Qel::Buff&, int32_t) override {}
    void OnMove(DataObject*, const Qel::Skill&, Vec3f) override {}
    void OnChange(DataObject*, Qel::Change&) override {}
    void OnChange(Qel::Change&) override {}
    void SignChange(Cast*, const Qel::Skill&, int32_t) override {}

    // With no cast time, no cool time and an OnInspect that agrees to everything, the fighter
    // itself gives no reason to delay or refuse a cast.
    float GetCastTime(const Qel::Skill&) const override { return 0; }
    float GetCoolTime(const Qel::Skill&) const override { return 0; }
    float GetCastRadius() const override { return castRadius; }
    bool OnInspect(const Qel::Skill&, int32_t) override { return true; }
    void OnConsume(const Qel::Skill&, int32_t) override {}
    void OnHit(const Qel::Skill&, int32_t) override {}
    bool OnCheckChange(Qel::Change&) override { return true; }
    Qel::CastSkin* GetCastObject() const override { return nullptr; }
    Qel::CastSkin* GetCastObject(int32_t) const override { return nullptr; }

    Vec3f position;
    int32_t identity = 0;
    // Starts at 0, so a test that depends on reach has to set it first.
    float castRadius = 0;
    bool isLive = true;
    Control* master = nullptr;
};
