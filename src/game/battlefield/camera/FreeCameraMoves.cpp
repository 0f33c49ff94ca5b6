/*
 * Runs the camera's timed moves: the To... methods and SetTarget record a start and an end, and
 * Step blends between them each frame. A move that also zooms is followed by a zoom tween to the
 * same zoom, and EndTween then either follows the target or rests.
 */
#include "game/battlefield/camera/FreeCamera.h"

#include "engine/base/Clock.h"
#include "engine/tree/SceneObject.h"

#include <algorithm>

namespace {

// What takes no time is over at once.
float PartOfDuration(float elapsed, float duration)
{
    return duration > 0 ? Clamp01(elapsed / duration) : 1;
}

}

void FreeCamera::AimZoom(float p)
{
    lastProcess = process;
    targetProcess = p;
}

void FreeCamera::StartMove(Vec3f to, bool onlyMove)
{
    status = Status::MovingPoint;
    lastPosition = Object().Position();
    elapsed = 0;
    // Measured before `point` is replaced. At speed 30, 6 units take 0.2 seconds, while 30 units
    // would take 1 and are cut to `time`, 0.4.
    moveAllTime = speed > 0 ? std::min(Distance(to, point) / speed, time) : time;
    target = nullptr;
    point = to;
    keepsZoom = onlyMove || targetProcess < 0;
}

void FreeCamera::ToPosition(Vec3f to, float pro)
{
    AimZoom(pro);
    StartMove(to, false);
}

void FreeCamera::ToPosition(Vec3f to, bool onlyMove)
{
    AimZoom(onlyMove ? process : normal);
    StartMove(to, onlyMove);
}

void FreeCamera::SetTarget(SceneObject& followed, bool onlyMove)
{
    ToPosition(followed.Position(), onlyMove);
    // Set after the move has started, because StartMove clears the target.
    target = &followed;
}

void FreeCamera::RefreshPosition(Vec3f to)
{
    if (Distance(to, point) > 0)
        StartMove(to, process < baseProcess);
}

void FreeCamera::ToProcess(float p, bool onlyMove)
{
    status = Status::MovingProcess;
    AimZoom(p);
    elapsed = 0;
    keepsZoom = onlyMove;
}

void FreeCamera::ToSize(float max)
{
    SetSize(max);
    ToProcess(normal, process < normal);
}

void FreeCamera::ToSize(float min, float max)
{
    maxSize = max;
    minSize = min;
    ToProcess(min, false);
}

void FreeCamera::Step()
{
    elapsed += Clock::FrameTime();
    if (status == Status::FllowTarget)
        Place();
    else if (status == Status::MovingPoint)
        StepMove();
    else if (status == Status::MovingProcess)
        StepZoom();
}

void FreeCamera::StepMove()
{
    const float t = PartOfDuration(elapsed, moveAllTime);
    if (!keepsZoom)
        UpdateRotation(Lerp(lastProcess, targetProcess, t), true);
    // The end is worked out anew each frame, so the move still arrives at a target that walks on
    // meanwhile.
    UpdatePosition(
        Lerp(lastPosition, GetProcessPosition(GetPoint(), keepsZoom ? process : targetProcess), t));
    if (t < 1)
        return;
    // UpdateRotation clamped the zoom on the way; the tween that follows does not, so it can cover
    // what the limits held back.
    if (keepsZoom)
        EndTween();
    else
        ToProcess(targetProcess, false);
}

void FreeCamera::StepZoom()
{
    const float t = PartOfDuration(elapsed, time);
    if (targetProcess >= 0)
    {
        UpdateRotation(Lerp(lastProcess, targetProcess, t), false);
        Place();
    }
    if (t == 1)
        EndTween();
}

void FreeCamera::EndTween()
{
    status = target ? Status::FllowTarget : Status::None;
}
