/*
 * Turns a list of cells into one movement record per cell and compares the unit's place with the
 * end of the running step. Step drives it: WriteStep writes a straight move or a curve, WatchCurve
 * reports the middle of a curve, and Next takes the following cell or lets Finish end the walk.
 * Listeners are called in the midst of this and may replace the walk, so walkNumber is compared
 * after a notice before the old step goes on.
 */
#include "game/objects/parts/GridPathPart.h"

#include "engine/base/Log.h"
#include "engine/tree/entities/EntityWorld.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/hex/HexCube.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/bases/ObjectLog.h"
#include "game/objects/parts/MoveRecords.h"

#include <algorithm>

namespace Qel {

const FieldTable& GridPathPart::Fields()
{
    static const FieldTable table = FieldTable::Of<GridPathPart>("GridPathPart");
    return table;
}

void GridPathPart::Init(Move& owner)
{
    self = &owner;
    lastPosition.reset();
    MoveRecords::SetStatus(owner.GetEntity(), MoveStatus::None);
    MoveRecords::StopLook(owner.GetEntity());
}

void GridPathPart::Step()
{
    // Several steps end in one frame if the unit is at their ends already. The bound is for a listener that
    // answers every notice with a new path.
    constexpr int mostSteps = 16;
    for (int i = 0; i < mostSteps && status == PathStatus::Move; i++)
    {
        const uint32_t walk = walkNumber;
        if (!stepIsWritten)
            WriteStep();
        if (walk != walkNumber)
            continue;
        if (!Same(self->GetPosition(), endPosition))
            return WatchCurve();
        index++;
        Next();
        UpdateSpeed();
    }
}

void GridPathPart::WriteStep()
{
    // Set first, since the notice at the end of this method may lead to a new step, whose cleared
    // flag must not be overwritten.
    stepIsWritten = true;
    // Back to 0, or the progress of the last curve would hide the half way point of this one.
    process = 0;
    if (type == PathMoveType::End)
        return MoveInit(self->GetPosition(), position);
    const Vec3f border = MathTools::GetMiddle(position, nextPosition);
    // A curve runs from the border behind, round the centre of this cell, to the border ahead.
    if (type == PathMoveType::Turn)
        MoveTurnInit(MathTools::GetMiddle(prePosition, position), PointOf(position), border);
    else
        MoveInit(self->GetPosition(), border);
}

void GridPathPart::WatchCurve()
{
    const float progress = GetProgress();
    // Passes once per curve, in the frame that crosses one half: 0.45 then 0.55 passes, 0.55 then
    // 0.65 does not. The exchange comes first, so that process is kept up even without a listener.
    if (std::exchange(process, progress) > 0.5f || progress <= 0.5f || !notice)
        return;
    const uint32_t walk = walkNumber;
    notice->OnThrough(nextPosition);
    if (walk == walkNumber && notice && IsTurn())
        notice->OnDestination(endPosition);
}

void GridPathPart::Next()
{
    lastPosition = position;
    const int32_t last = int32_t(positions.size()) - 1;
    if (type == PathMoveType::End || index > last)
    {
        // With three cells last is 2, and the step to the last centre leaves index at 3. The plan
        // must be used up too: of four planned cells pIndex must have reached 3, otherwise the
        // unit waits. An empty plan gives -1 after the signed cast and counts as used up.
        const bool isComplete =
            type == PathMoveType::End && index >= last && pIndex >= int32_t(planPositions.size()) - 1;
        return Finish(isComplete ? PathStatus::Stay : PathStatus::Wait);
    }

    position = positions[index];
    stepIsWritten = false;
    type = PathMoveType::End;
    if (index < last)
    {
        prePosition = positions[index - 1];
        nextPosition = positions[index + 1];
        type =
            MathTools::IsTurn(prePosition, position, nextPosition) ? PathMoveType::Turn : PathMoveType::Line;
    }
    const uint32_t walk = walkNumber;
    if (pathNotice)
        pathNotice->Change(index, pIndex);
    if (notice && walk == walkNumber)
        notice->OnReach(position);
}

void GridPathPart::Finish(PathStatus next)
{
    ObjectLog::Debug(self.Get(), next == PathStatus::Stay ? "Arrive" : "Wait");
    // Before End, whose callbacks may start a walk; set later, this would overwrite the status of
    // that walk.
    status = next;
    UpdateSpeed();
    End();
    // Not if OnMoveStop has started the next walk, whose path the listener shows by now.
    if (next == PathStatus::Stay && status == PathStatus::Stay && pathNotice)
        pathNotice->Arrive();
}

void GridPathPart::End()
{
    moveStatus = MoveStatus::None;
    // The record goes to None first, so that IsMoving is already false for OnMoveStop and the
    // callback.
    MoveRecords::SetStatus(self->GetEntity(), moveStatus);
    self->OnMoveStop();
    // Taken out of the member before the call, so that it runs once and a callback stored
    // meanwhile is kept.
    if (const auto callback = std::exchange(endCb, nullptr))
        callback();
}

void GridPathPart::Clear()
{
    if (IsMoving())
        End();
    // Tells a Step, WatchCurve or Next still on the call stack that its walk is gone.
    walkNumber++;
    status = PathStatus::Stay;
    index = pIndex = cIndex = 0;
    positions.clear();
    planPositions.clear();
    currentPositions.clear();
}

// Holds one callback; a second call during the same move replaces the first. A stopped unit still
// counts as moving, as its status is Stop and not None.
void GridPathPart::WaitStopDoing(std::function<void()> callback)
{
    if (IsMoving())
        endCb = std::move(callback);
    else
        callback();
}

void GridPathPart::Stop()
{
    lastMoveStatus = std::exchange(moveStatus, MoveStatus::Stop);
    MoveRecords::SetStatus(self->GetEntity(), moveStatus, lastMoveStatus);
}

void GridPathPart::Resume()
{
    moveStatus = lastMoveStatus;
    MoveRecords::SetStatus(self->GetEntity(), moveStatus);
}

bool GridPathPart::IsMoving() const
{
    return self && MoveRecords::StatusOf(self->GetEntity()) != MoveStatus::None;
}

bool GridPathPart::IsTurn() const
{
    return self && MoveRecords::StatusOf(self->GetEntity()) == MoveStatus::Turn;
}

float GridPathPart::GetProgress() const
{
    const MoveData* move = self ? MoveRecords::MoveOf(self->GetEntity()) : nullptr;
    return move ? move->progress : 0;
}

float GridPathPart::GetSpeed() const
{
    const MoveData* move = MoveRecords::MoveOf(self->GetEntity());
    return move ? move->speed : self->GetMoveSpeed();
}

void GridPathPart::UpdateSpeed(float speed)
{
    if (GetSpeed() == speed)
        return;
    ObjectLog::Debug(self.Get(), "UpdateSpeed", "{0}", speed);
    ObjectService::EntityManager().Set(
        self->GetEntity(), MoveSpeedControlData{.time = 1, .origin = GetSpeed(), .target = speed});
}

void GridPathPart::ChangeSpeed(float factor)
{
    UpdateSpeed(self->GetMoveSpeed() * factor);
}

void GridPathPart::ChangeSpeed(Vec2i cell, bool faster)
{
    const Vec3f point = HexCube::FromOffset(cell).ToPosition();
    ::Log::Warning("index->{0} Change Speed: {1} -> {2} -> {3}", self->GetIndex(),
                   lastPosition.value_or(Vec2i()), cell,
                   Distance(self->GetPosition(), point) / hexGridDis + 1);
    ChangeSpeed(point, faster);
}

void GridPathPart::ChangeSpeed(Vec3f point, bool faster)
{
    // A unit that stood still or went backwards would never finish its step.
    constexpr float slowest = 0.2f;
    const float cells = Distance(self->GetPosition(), point) / hexGridDis;
    // Two cells away, 1.72 / 0.86, the factor is 3 when faster; slower would give -1 and is held
    // at 0.2. Half a cell gives 1.5 or 0.5.
    ChangeSpeed(faster ? 1 + cells : std::max(1 - cells, slowest));
}

void GridPathPart::MoveInit(Vec3f, Vec3f end)
{
    endPosition = end;
    SetPosition(end);
    if (notice)
        notice->OnDestination(end);
}

void GridPathPart::MoveTurnInit(Vec3f start, Vec3f middle, Vec3f end)
{
    endPosition = end;
    SetTurn(start, middle, end);
    if (notice)
        notice->OnDestination(middle);
}

void GridPathPart::SetPosition(Vec3f point)
{
    moveStatus = MoveStatus::Position;
    // GetSpeed and not the owner's speed, so that a change under way carries over into the new
    // step.
    MoveRecords::SetMove(self->GetEntity(), moveStatus, {.position = point, .speed = GetSpeed()});
}

void GridPathPart::SetTurn(Vec3f start, Vec3f middle, Vec3f end)
{
    lastMoveStatus = std::exchange(moveStatus, MoveStatus::Turn);
    // The length is the sum of the two legs, not of the arc: 0.43 and 0.43 give 0.86.
    MoveRecords::SetMove(self->GetEntity(), moveStatus,
                         {.speed = GetSpeed(),
                          .distance = Distance(start, middle) + Distance(middle, end),
                          .start = start,
                          .end = end,
                          .middle = middle});
}

void GridPathPart::LookTarget(const EngineObject* target)
{
    if (target)
        Look(LookStatus::Target, {.target = target->GetEntity()});
}

void GridPathPart::Look(LookStatus lookStatus, LookData data)
{
    data.speed = self->GetRotateSpeed();
    MoveRecords::SetLook(self->GetEntity(), lookStatus, data);
}

Vec3f GridPathPart::PointOf(Vec2i cell) const
{
    return mode == PathMode::Hex ? HexCube::FromOffset(cell).ToPosition()
                                 : Vec3f{float(cell.x), 0, float(cell.y)};
}

}
