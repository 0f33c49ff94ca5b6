#pragma once

#include "engine/base/text/EnumNames.h"
#include "framework/core/interfaces/GameObjects.h"
#include "game/objects/bases/BasePart.h"
#include "game/objects/entities/ActionData.h"

#include <span>
#include <vector>

namespace Qel {

// Walks a unit along the hex path that the server planned: from border to border, in a curve where the path
// turns, and to the centre of the last cell. Later messages are reconciled with the walk in progress, by
// speed or by a change of path. A listener may hand in a new path or call Clear from any notice.
class GridPathPart : public BasePart
{
public:
    using Cells = std::span<const Vec2i>;

    // Both listeners must be Referable.
    class Notice
    {
    public:
        virtual ~Notice() = default;

        // A step begins in this cell, or the walker was told to stop there.
        virtual void OnReach(Vec2i cell) = 0;
        // The end of a straight step; for a curve its middle, and half way its end.
        virtual void OnDestination(Vec3f point) = 0;
        // Half way through a curve, with the next cell.
        virtual void OnThrough(Vec2i cell) = 0;
        virtual void OnStay() {}
        virtual void OnStartUp() = 0;
    };
    class PathNotice
    {
    public:
        virtual ~PathNotice() = default;

        virtual void StartPath(Cells positions, int32_t index, Cells planPositions, int32_t planIndex) = 0;
        // The walk goes on after waiting.
        virtual void UpdatePath(Cells positions, int32_t index, Cells planPositions, int32_t planIndex) = 0;
        // A later plan was spliced on.
        virtual void RefreshPath(Cells positions, int32_t index, Cells planPositions, int32_t planIndex) = 0;
        virtual void AddPath(Cells /*positions*/, int32_t /*planIndex*/) {}
        virtual void Change(int32_t index, int32_t planIndex) = 0;
        virtual void Arrive() = 0;
        virtual void Stop(Vec2i cell) = 0;
    };

    enum class PathMode : int32_t
    {
        Default, // square cells
        Hex
    };
    enum class PathStatus : int32_t
    {
        Stay,
        Wait, // the cells so far are walked, and more are expected
        Move
    };

    // The distance between neighbouring cells.
    static constexpr float hexGridDis = 0.86f;

    static const FieldTable& Fields();

    using BasePart::Init;
    void Init(Move& owner);
    void SetNotice(Notice* listener) { notice = listener; }
    void SetPathNotice(PathNotice* listener) { pathNotice = listener; }

    // A path message: the server has the unit in path[at], on its way to plans[plan].
    void MoveHexPosition(Cells path, int32_t at, Cells plans, int32_t plan);
    // Walks to the centre of the cell and arrives there.
    void StopHexPosition(Vec2i cell);
    // The owner calls it every frame.
    void Step();
    void Clear();
    // Calls back once the unit stands still, at once if it does.
    void WaitStopDoing(std::function<void()> callback);
    void Stop();
    void Resume();

    PathStatus Status() const { return status; }
    bool IsMoving() const;
    bool IsTurn() const;
    // Through the running curve, 0 to 1.
    float GetProgress() const;
    float GetSpeed() const;

    // A change of speed takes a second. Without an argument it goes back to the owner's speed.
    void UpdateSpeed(float speed);
    void UpdateSpeed() { ChangeSpeed(1); }
    void ChangeSpeed(float factor);
    // The further the server's place is away, the more.
    void ChangeSpeed(Vec2i cell, bool faster);
    void ChangeSpeed(Vec3f point, bool faster);

    // One step, outside any path.
    void MoveInit(Vec3f start, Vec3f end);
    void MoveInit(Vec3f start, Vec2i end) { MoveInit(start, PointOf(end)); }
    void MoveInit(Vec2i start, Vec2i end) { MoveInit(PointOf(start), PointOf(end)); }
    void MoveTurnInit(Vec3f start, Vec3f middle, Vec3f end);
    void SetPosition(Vec3f point);
    void SetTurn(Vec3f start, Vec3f middle, Vec3f end);

    void LookPosition(Vec3f point) { Look(LookStatus::Position, {.position = point}); }
    void LookDirection(Vec3f direction) { Look(LookStatus::Direction, {.direction = direction}); }
    void LookTarget(const EngineObject* target);
    void LookForWard() { Look(LookStatus::ForWard, {.current = self->GetPosition()}); }

private:
    enum class PathMoveType
    {
        Line, // straight to the border with the next cell
        Turn,
        End // to the centre of the last cell
    };
    struct Message
    {
        std::vector<Vec2i> path;
        int32_t at = 0;
        std::vector<Vec2i> plans;
        int32_t plan = 0;
    };

    // GridPathMessages.cpp
    void StartWalk(const Message& message);
    void Restart(const Message& message, int32_t from);
    void Reconcile(const Message& message);
    void Splice(const Message& message);
    void Adopt(const Message& message, int32_t from);
    void LogCase(std::string_view name) const;

    void WriteStep();
    void WatchCurve();
    void Next();
    void Finish(PathStatus next);
    void End();
    void Look(LookStatus lookStatus, LookData data);
    Vec3f PointOf(Vec2i cell) const;

    Ref<Move> self;
    Ref<Notice> notice;
    Ref<PathNotice> pathNotice;
    std::function<void()> endCb;

    PathMode mode = PathMode::Default;
    PathStatus status = PathStatus::Stay;
    std::vector<Vec2i> positions;        // being walked, perhaps spliced from several messages
    std::vector<Vec2i> currentPositions; // of the last message that was adopted
    std::vector<Vec2i> planPositions;
    int32_t index = 0; // in positions
    int32_t pIndex = 0;
    int32_t cIndex = 0;
    // Grows with each new walk, so that a step can tell that a notice has replaced its own.
    uint32_t walkNumber = 0;

    PathMoveType type = PathMoveType::Line;
    bool stepIsWritten = false;
    Vec2i prePosition;
    Vec2i position;
    Vec2i nextPosition;
    std::optional<Vec2i> lastPosition; // where the last step was finished
    Vec3f endPosition;
    float process = 0; // the progress in the frame before
    MoveStatus moveStatus = MoveStatus::None;
    MoveStatus lastMoveStatus = MoveStatus::None;
};

std::span<const EnumName> NamesOf(GridPathPart::PathStatus);

}
