#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/tree/Component.h"
#include "framework/shell/pool/PoolUse.h"

class FieldTable;

namespace Qel {
class EnvironmentEffect;
}

namespace Velkarn::Elements {
class UnitElement;
}

// Stages the meeting of two hostile squads: they spot each other, close in, vanish into a cloud, and come out
// when both have their outcome. It ends early when one of them stops or is removed.
class BattleShow : public Component
{
public:
    using UnitElement = Velkarn::Elements::UnitElement;

    enum class Status : int32_t
    {
        None,
        Ready,
        Find,
        Near,
        Battle,
        End
    };

    static const FieldTable& Fields();

    Ref<Qel::EnvironmentEffect> effect;
    float findTime = 0;
    float showTime = 0;
    float findDistance = 0;
    float nearDistance = 0;

    // The unit that found the encounter, the other one, and the first cell that both will pass.
    Qel::PoolRef<UnitElement> a;
    Qel::PoolRef<UnitElement> b;
    Vec2i point;

    void Set(UnitElement& first, UnitElement& second, Vec2i cell);
    void Ready();
    Status GetStatus() const { return status; }
    // The squads are in the cloud, and both still have their record: they can fight.
    bool IsBattle() const;
    bool Involves(const UnitElement& unit) const;
    void Open();
    void Close();

    void OnUpdate() override;

private:
    void Enter(Status next);
    void StepNear();
    void StepBattle();
    void BreakOff();
    void Release();
    void TrackLeaders();

    Status status = Status::None;
    double time = 0;
    // From the leader of a to that of b, and the shortest that this has been.
    Vec3f gap;
    float closest = 0;
};
