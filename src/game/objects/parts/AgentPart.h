#pragma once

#include "framework/core/interfaces/GameObjects.h"
#include "framework/shell/pool/PoolUse.h"
#include "game/objects/bases/BasePart.h"
#include "game/objects/entities/ActionData.h"

class NavAgent;

namespace Qel {

// Moves its owner with the NavAgent of this scene object, and turns it to where it goes.
class AgentPart : public BasePart
{
public:
    class Notice
    {
    public:
        virtual ~Notice() = default;

        virtual void StopWithError() = 0;
        virtual void StopWithSuccess() = 0;
    };

    static const FieldTable& Fields();

    using BasePart::Init;
    // The owner's turn speed counts in degrees a second here.
    void Init(Move& owner);
    // The part keeps the listener for its owner, but has nothing to report.
    void Set(Notice* listener) { notice = listener; }
    void Clear();
    // The owner rides along while it is within the vehicle's radius. None ends that.
    void SetVehicle(EngineObject* carrier);

    void MovePosition(Vec3f position);
    void MoveTarget(EngineObject& target);
    void MoveDirection(Vec3f direction);
    void Stop();
    void Resume();
    // Lets the agent go on, without a change of status.
    void Ready();
    void Cancel();
    void ChangeSpeed();
    void UpdatePosition(Vec3f position);
    bool IsMoving() const;
    // Where the owner belongs when the agent is at the position.
    Vec3f UpdateAgent(Vec3f position);

    void OnUpdate() override;
    void OnLateUpdate() override;

private:
    NavAgent& Agent();
    void Walk(MoveStatus status, Vec3f destination, float stoppingDistance);
    void TurnAlong(Vec3f way);

    PoolRef<Move> self;
    Ref<Notice> notice;
    Ref<NavAgent> agent;
    MoveStatus moveStatus = MoveStatus::None;
    MoveStatus lastMoveStatus = MoveStatus::None;
    Vec3f moveDirection;
    PoolRef<EngineObject> moveTarget;
    PoolRef<EngineObject> vehicle;
    Vec3f vehicleLastPosition;
};

}
