/*
 * Gives tests a control that the real ControlService builds, but that answers questions of life,
 * cast and move mostly from plain public fields. A test gets one from Make, sets fields such as
 * `canPay` or `blockedUntil` to steer the answers, and reads counters such as `payments`, `hits`
 * and `ticks` to see what was called. Birth and Die go through one helper that keeps the flag here
 * and the life data of the entity in step.
 */
#pragma once

#include "engine/tree/entities/EntityWorld.h"
#include "framework/attributes/Change.h"
#include "game/objects/bases/BaseControl.h"
#include "game/objects/entities/EntityData.h"
#include "game/objects/services/ControlService.h"

// A control that lives, casts and moves, and notes what happens to it. It carries no parts: tests add those
// that they look at.
class TestControl : public Qel::BaseControl,
                    public virtual Qel::Life,
                    public virtual Qel::Cast,
                    public virtual Qel::Move
{
public:
    static const FieldTable& Fields()
    {
        static const FieldTable table = FieldTable::Of<TestControl>("TestControl").Base<BaseControl>();
        return table;
    }

    static Qel::ObjectInfo Definition(int32_t identity)
    {
        Qel::ObjectInfo info;
        info.identity = identity;
        info.baseInfo.collider = Qel::ObjectCollider::Sphere;
        info.baseInfo.radius = 0.25f;
        info.baseInfo.height = 1;
        info.baseInfo.speed = 2;
        info.baseInfo.rotate = 6;
        return info;
    }
    // T may be a class derived from this one. The cast to a reference throws std::bad_cast if the
    // service made another type, so a mismatch ends the test here and not at some later use.
    template <class T = TestControl>
    static T& Make(Vec3f position = {}, const Qel::ObjectInfo& info = Definition(1),
                   Qel::ObjectControl kind = Qel::ObjectControl::Base, SceneObject* master = nullptr)
    {
        return dynamic_cast<T&>(*Qel::ControlService::single()->MakeControl(info, ComponentType::Of<T>(),
                                                                            kind, position, {}, master));
    }

    // A control starts with `isLive` false and comes alive here; going through Birth also writes
    // the life data if there is an entity by then.
    void Init() override { Birth(); }
    void OnInitSync(NetworkEsse& object) override
    {
        object.Sync(Qel::Corvane::Logic::Synchronization::Precise, this, &Object());
    }
    using BaseControl::GetData;
    DataObject* GetData() const override { return const_cast<TestControl*>(this); }
    bool IsEnemy(const DataObject* other) const override { return !IsPartner(other); }
    // Equal identities make partners, so a control is its own partner, and IsEnemy is the exact
    // opposite. `other` is read without a check and must not be null.
    bool IsPartner(const DataObject* other) const override { return GetIdentity() == other->GetIdentity(); }

    bool IsLive() const override { return isLive; }
    void Birth() override { SetLive(true); }
    void Die() override { SetLive(false); }
    SceneObject* GetHit(Cast*) override { return &Object(); }
    SceneObject* GetHit(int32_t, Cast*) override { return &Object(); }
    void OnSkill(DataObject*, const Qel::Skill&, float, int32_t) override {}
    void OnBuff(DataObject*, const Qel::Buff&, int32_t) override { ticks++; }
    void OnMove(DataObject*, const Qel::Skill&, Vec3f) override {}
    void OnChange(DataObject*, Qel::Change& change) override { OnChange(change); }
    // Keeps a copy of the number as it is at this moment; what later happens to the change does
    // not show here.
    void OnChange(Qel::Change& change) override { changes.push_back(change.value); }
    // Sums the indexes and does not count the calls: signs 0, 1 and 2 give 3, and a lone sign 0
    // leaves the sum as it was.
    void SignChange(Cast*, const Qel::Skill&, int32_t i) override { signs += i; }

    float GetCastTime(const Qel::Skill&) const override { return 0; }
    // The same field answers for every skill, so a test cannot block one skill and leave another
    // free without overriding this.
    float GetCoolTime(const Qel::Skill&) const override { return blockedUntil; }
    float GetCastRadius() const override { return castRadius; }
    bool OnInspect(const Qel::Skill&, int32_t) override { return canPay; }
    void OnConsume(const Qel::Skill&, int32_t) override { payments++; }
    void OnHit(const Qel::Skill&, int32_t) override { hits++; }
    bool OnCheckChange(Qel::Change&) override { return true; }
    Qel::CastSkin* GetCastObject() const override { return nullptr; }
    Qel::CastSkin* GetCastObject(int32_t) const override { return nullptr; }

    float GetMoveSpeed() const override { return BaseControl::GetMoveSpeed(); }
    float GetRotateSpeed() const override { return BaseControl::GetRotateSpeed(); }
    float GetKeepRadius() const override { return GetRadius(); }
    void OnMoveStart() override { isWalking = true; }
    void OnMoveStop() override { isWalking = false; }

    bool isLive = false;
    bool isWalking = false;
    bool canPay = true;
    float castRadius = 5;
    float blockedUntil = 0;
    int signs = 0;
    int payments = 0;
    int hits = 0;
    int ticks = 0;
    std::vector<int32_t> changes;

private:
    void SetLive(bool live)
    {
        isLive = live;
        // Without an entity only the flag changes, so Birth and Die also work on a control that
        // has none.
        if (entity)
            Qel::ObjectService::EntityManager().Set(entity, Qel::LifeEntityData{live});
    }
};
