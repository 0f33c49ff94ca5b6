#pragma once

#include "engine/tree/entities/OwnedEntity.h"
#include "framework/core/geometry/EaseType.h"
#include "framework/core/interfaces/GameObjects.h"
#include "framework/shell/pool/PoolUse.h"
#include "game/objects/bases/BasePart.h"
#include "game/objects/entities/ActionData.h"

#include <optional>
#include <vector>

namespace Qel {

// Walks its owner over the navigation mesh, corner by corner, through the records that MoveSystem applies.
class MovePart : public BasePart
{
public:
    // Must be Referable.
    class Notice
    {
    public:
        virtual ~Notice() = default;

        // There is no path, or the target is gone.
        virtual void StopWithError() = 0;
        virtual void StopWithSuccess() = 0;
    };

    static const FieldTable& Fields();

    // Seconds between two plans while it chases a target.
    float findTime = 0.1f;
    // A planned path is being walked.
    bool moving = false;

    using BasePart::Init;
    void Init(Move& owner);
    void Set(Notice* listener) { notice = listener; }

    // Plan a path and begin to walk it.
    void MovePosition(Vec3f position);
    void MoveTarget(EngineObject* target);
    // The owner calls it every frame while `moving`. It passes at most one corner.
    void Step();
    void UpdatePath(Vec3f position);
    void UpdatePath(EngineObject* target);
    // The corners after the start, at the owner's keep radius from the edges.
    std::optional<std::vector<Vec3f>> FindPosition(Vec3f currentPosition, Vec3f position) const;
    Vec3f GetCurrentTarget() const { return lastPosition; }
    // Whether the second point is nearer to the goal than the first.
    bool IsNear(Vec3f currentPosition, Vec3f position) const;

    // Straight there, without a path.
    void SetTarget(EngineObject* target);
    void SetPosition(Vec3f position);
    void Stop();
    // Also ends a freeze.
    void Resume();
    void Cancel();
    // Takes over the owner's present speed.
    void ChangeSpeed();
    bool IsMoving() const;

    void Frozen(float seconds);
    void Hold();
    void Pass();

    // One frame's way, at once.
    void MoveDirection(Vec3f direction);
    // A tween, during which it is frozen.
    void MoveTo(Vec3f position, EaseType easeType, float seconds);
    // None ends the ride.
    void SetVehicle(const EngineObject* vehicle);
    // Spreads the correction from the one position to the other over up to a second.
    void Amend(Vec3f currentPosition, Vec3f position);

    // Blocks hold or release the entities that they touch. A static one ends with this part.
    void AddDynamicBlocks(const EngineObject& block, ColliderType type, bool close);
    void AddStaticBlocks(Vec3f position, ColliderType type, float size, bool close);

    // These three are ignored from a LookPosition or LookTarget on, which every walk makes, until CancelLook.
    void Rotate(Vec3f direction, float speed);
    void LookAngle(float angle);
    void LookDirection(Vec3f direction);
    void LookPosition(Vec3f position);
    void LookTarget(const EngineObject* target);
    // Does nothing between LookLock and LookUnLock.
    void CancelLook();
    void LookLock() { lockLook = true; }
    void LookUnLock();

private:
    void Fail(std::string_view line);
    void Arrive();
    void Look(LookStatus status, const LookData& data);

    Ref<Move> self;
    Ref<Notice> notice;

    std::vector<Vec3f> paths;
    size_t lastIndex = 0; // the corner that it walks to
    Vec3f lastPosition;
    double lastTime = 0; // of the last plan
    // Set while it chases, also after the target is gone.
    std::optional<PoolRef<EngineObject>> moveTarget;
    Vec3f movePosition;
    MoveStatus moveStatus = MoveStatus::None;
    MoveStatus lastMoveStatus = MoveStatus::None;

    LookStatus lookStatus = LookStatus::None;
    LookData look; // as last written
    bool autoLook = false;
    bool lockLook = false;
    std::vector<OwnedEntity> staticBlocks;
};

}
