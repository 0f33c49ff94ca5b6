#pragma once

#include "engine/tree/entities/Entity.h"
#include "framework/core/interfaces/GameObjects.h"
#include "framework/shell/pool/PoolUse.h"
#include "game/objects/bases/BasePart.h"

#include <optional>

namespace Qel {

// A turret: an owner with a pivot that turns on its own entity. Must be Referable.
class Aim
{
public:
    virtual ~Aim() = default;

    // Radians a second.
    virtual float GetAimRotateSpeed() const = 0;
    // Has a LocalTransform.
    virtual Entity GetAimEntity() const = 0;
    virtual Entity GetEntity() const = 0;
    virtual Vec3f GetPosition() const = 0;
    virtual Quat GetRotation() const = 0;
    virtual Vec3f GetAimPosition() const = 0;
    virtual Quat GetAimRotation() const = 0;
    virtual void SetAimPosition(Vec3f position) = 0;
    virtual void SetAimRotation(Quat rotation) = 0;
};

// Turns the pivot of a turret towards a target or a point, and reports when it bears or the target is lost.
class AimPart : public BasePart
{
public:
    using Action = std::function<void()>;

    enum class AimType : int32_t
    {
        None,
        Target,
        Position
    };
    enum class AimStatus : int32_t
    {
        Start,  // turning towards the goal
        Ing,    // on it, and tracking it
        End,    // turning back to the owner's rotation
        Wait,   // stopped
        Rotate, // spinning
        Follow  // resting with the owner
    };

    static const FieldTable& Fields();

    AimStatus status = AimStatus::Follow;
    AimType type = AimType::None;

    using BasePart::Init;
    void Init(Aim& aim);

    // The forms without actions use those of the last aim that had some. No target counts as a lost one.
    void Target(EngineObject* newTarget, Action success, Action fail);
    void Target(EngineObject* newTarget);
    void Position(Vec3f point, Action success, Action fail);
    void Position(Vec3f point);
    void Rotate();
    void Follow() { status = AimStatus::Follow; }
    // Turns back to the owner's rotation, unless it is busy with a target.
    void Recovery();
    // Stops, after snapping onto a goal that it is still turning to.
    void Clear();
    void Stop();

    // The owner calls it every frame while IsAiming. A status that an action sets is overwritten.
    void Step();

    bool IsAiming() const { return status <= AimStatus::End; }
    bool IsFollow() const { return status == AimStatus::Follow; }
    bool IsEnd() const { return status == AimStatus::End; }
    bool IsPosition() const { return type == AimType::Position; }
    // Whether the pivot faces its goal, or the way of its owner.
    bool CheckAim() const;
    bool CheckZero() const;

private:
    // None without a goal.
    std::optional<Quat> GoalRotation() const;

    Ref<Aim> self;
    PoolRef<EngineObject> target;
    Vec3f position;
    Action successNotice;
    Action failNotice;
};

}
