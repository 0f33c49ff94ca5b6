/*
 * Turns a zoom and a focus point into the camera's pitch and place, and passes fog and blur calls
 * on to the components that do the work. A change of zoom goes through UpdateRotation first, since
 * the offset and the clamping both read the pitch that belongs to `process`. Every placement then
 * ends in UpdatePosition, which keeps the view on the map and publishes the result in SystemInput.
 * The field of view has to be in SystemInput before that, as all the geometry reads it from there.
 */
#include "game/battlefield/camera/FreeCamera.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/scene/Camera.h"
#include "framework/core/messages/SystemInput.h"
#include "game/battlefield/camera/FogOfWarModel.h"
#include "game/battlefield/camera/FogOfWarTeamSwitch.h"
#include "game/battlefield/space/BigGameService.h"

#include <algorithm>
#include <cmath>

using Qel::SystemInput;

const FieldTable& FreeCamera::Fields()
{
    static const FieldTable table =
        FieldTable::Of<FreeCamera>("FreeCamera")
            .Add("Camera", &FreeCamera::Camera, "The camera that it moves; the one beside it when left out")
            .Add("minAngle", &FreeCamera::minAngle, "The pitch in degrees at zoom 0")
            .Add("maxAngle", &FreeCamera::maxAngle, "The pitch from zoom baseProcess on")
            .Add("process", &FreeCamera::process, "The zoom at the start; the height is 8 x zoom + 4")
            .Add("baseProcess", &FreeCamera::baseProcess, "The zoom at which the pitch stops rising")
            .Add("normal", &FreeCamera::normal, "The standard zoom, at which moves end")
            .Add("speed", &FreeCamera::speed, "World units a second of a move")
            .Add("time", &FreeCamera::time, "Seconds of a zoom tween, and at most of a move")
            .Add("maxSize", &FreeCamera::maxSize, "The farthest zoom")
            .Add("minSize", &FreeCamera::minSize, "The nearest zoom")
            .Add("maxWidth", &FreeCamera::maxWidth, "Half of the map's width, until a terrain sets it")
            .Add("maxHeight", &FreeCamera::maxHeight, "Half of the map's depth, likewise")
            .Add("overrun", &FreeCamera::overrun,
                 "The share of the view that may lie beyond the map, where the interface covers it")
            .Add(
                "headroom", &FreeCamera::headroom,
                "The share of the screen's height that the interface covers at the top; the focus is seen in "
                "the middle of the rest")
            .Add("FogOfWar", &FreeCamera::FogOfWar, "Chooses the fog that is shown, if there is fog")
            .Add("FogOfWarModel", &FreeCamera::FogOfWarModel, "Draws the fog scene, if there is one")
            .Add("openView", &FreeCamera::openView, "The whole map is visible");
    return table;
}

void FreeCamera::OnCreate()
{
    if (!Camera)
        Camera = Object().Find<::Camera>();
    if (Camera)
        SystemInput::Get().view = Camera->fieldOfView;
    // Taken before SetProcess moves the object, since GetProcessOffset adds this x to every later
    // place.
    sideOffset = Object().Position().x;
    lastProcess = process;
    Qel::BigGameService::single()->openView = openView;
    // Set before OpenFog, which does nothing in show mode.
    show = openView;
    if (FogOfWar)
        FogOfWar->OpenView(openView);
    OpenFog();
    SetProcess(process);
}

float FreeCamera::GetAngle(float p) const
{
    // With the defaults, zoom 0.75 gives 50 + 16 x 0.75 / 3 = 54 degrees, and zoom 3 or more gives
    // 66. The test for baseProcess > 0 also keeps the division from meeting zero.
    return p < baseProcess && baseProcess > 0 ? float(minAngle) + float(maxAngle - minAngle) * p / baseProcess
                                              : float(maxAngle);
}

float FreeCamera::GetAngleOffset(float h, float a)
{
    return std::tan(a * degreesToRadians) * h;
}

Vec3f FreeCamera::GetProcessOffset(float p) const
{
    // At zoom 0.75 the height is 2.5 x 4 = 10. With a pitch of 54 and no headroom the camera
    // stands tan(36) x 10, about 7.3, behind the focus. Headroom shortens that distance, so the
    // focus is seen lower in the picture, clear of the covered top.
    const float height = (2 * p + 1) * 4, lowered = SystemInput::Get().view * headroom / 2;
    return {sideOffset, height, -GetAngleOffset(height, 90 - GetAngle(p) - lowered)};
}

// What is seen depends on the screen's shape, not on its pixel count: every screen counts as 1080 high.
float FreeCamera::GetOffsetX(float h)
{
    Vec2f screen = SystemInput::Get().screenSize;
    // Until a screen size has been published, the real one serves; its height counts as 1 at
    // least, since it divides below.
    if (screen.y <= 0)
        screen = {float(Screen::Size().x), float(std::max(Screen::Size().y, 1))};
    return GetOffsetZ(h) * screen.x / screen.y;
}

float FreeCamera::GetOffsetZ(float h)
{
    return h / std::sin(SystemInput::Get().view * degreesToRadians) * 1080 / 1920 * 0.5f;
}

float FreeCamera::GetValue(float s) const
{
    // The step grows with the zoom: at zoom 2 a gesture of -20 gives -(0.2 + 0.2) = -0.4. Zero is
    // handled apart, or it would still step by a tenth of the zoom.
    return s == 0 ? 0 : std::copysign(std::abs(s) / 100 + process / 10, s);
}

Vec3f FreeCamera::GetPoint()
{
    // The target's place is copied into `point`, so the focus stays where the target last was once
    // Clear drops it.
    if (target)
        point = target->Position();
    return point;
}

void FreeCamera::UpdateRotation(float p, bool check)
{
    // The lower limit is applied last, so minSize wins if the two limits ever cross.
    process = check ? std::max(std::min(p, maxSize), minSize) : p;
    Object().SetRotation(FromEuler({GetAngle(), 0, 0}));
    SystemInput::Get().process = process;
}

void FreeCamera::SetRotation(float min, float max, float t)
{
    Object().SetRotation(FromEuler({Lerp(min, max, t), 0, 0}));
}

float FreeCamera::ClampDepth(Vec3f position) const
{
    const float angle = GetAngle(), halfView = SystemInput::Get().view * (0.5f - overrun),
                seen = GetOffsetZ(position.y);
    float far = maxHeight - seen, near = -far;
    if (angle != 90)
    {
        // The rays at the upper and lower edge of the view must meet the ground within the map.
        // With pitch 54, a view of 30, height 10 and no overrun, the upper ray lands tan(51) x 10,
        // about 12.3, ahead of the camera, so with maxHeight 500 its z may reach about 487.7.
        // Overrun narrows the angle between the rays and so lets the camera go farther.
        far = maxHeight - GetAngleOffset(position.y, 90 - angle + halfView);
        near = -maxHeight - GetAngleOffset(position.y, 90 - angle - halfView);
    }
    // When the map is too shallow for the view, the focus rests on its middle.
    return (seen > maxHeight && overrun == 0) || near > far ? GetProcessOffset(process).z
                                                            : std::clamp(position.z, near, far);
}

// Half of the ground that is seen in the middle of the screen's height.
float FreeCamera::SeenHalfWidth(float height) const
{
    const SystemInput& input = SystemInput::Get();
    // The length of the middle ray down to the ground. Half of the view's height at that distance,
    // times the screen's width over its height, is half of the width; in the last quotient all but
    // the screen's shape cancels out.
    const float distance = height / std::sin(GetAngle() * degreesToRadians);
    return GetAngleOffset(distance, input.view / 2) * GetOffsetX(1) / GetOffsetZ(1);
}

Vec3f FreeCamera::UpdatePosition(Vec3f position)
{
    const float halfWidth = GetOffsetX(position.y);
    // Never below 0, as std::clamp needs ordered limits; a map narrower than the view holds the
    // camera at x 0.
    const float room = std::max(maxWidth - (overrun == 0 ? halfWidth : SeenHalfWidth(position.y)), 0.0f);
    const Vec3f used = {std::clamp(position.x, -room, room), position.y, ClampDepth(position)};
    Object().SetPosition(used);
    // The published focus is worked back from the clamped place, so readers get what is really
    // seen and not what was asked for.
    SystemInput::Get().SetArea(used - GetProcessOffset(process), {2 * halfWidth, 0, 2 * GetOffsetZ(used.y)});
    SystemInput::Get().y = used.y;
    return used;
}

void FreeCamera::Place()
{
    UpdatePosition(GetProcessPosition(GetPoint(), process));
}

void FreeCamera::SetPosition(Vec3f to)
{
    // The target has to go first, or GetPoint would overwrite the new point with the target's
    // place.
    Clear();
    point = to;
    Place();
}

void FreeCamera::ChangeMove(float x, float y)
{
    // Stops a tween but keeps the target, which would take the focus back at the next Place;
    // MoveStart drops it before a drag.
    status = Status::None;
    const Vec3f offset = GetProcessOffset(process);
    // The ground follows the finger, so the camera moves the other way, and faster from high up:
    // at height 10, 100 pixels are 1.25 units.
    const Vec3f move = Vec3f{x, 0, y} * (-Object().Position().y * 0.125f / 100);
    // The clamped focus is stored, so a drag beyond the edge does not pile up distance that has to
    // be dragged back.
    point = UpdatePosition(offset + point + move) - offset;
}

void FreeCamera::ChangeSize(float s)
{
    Clear();
    SetProcess(process + GetValue(s));
}

void FreeCamera::SetProcess(float p)
{
    UpdateRotation(p, true);
    Place();
}

void FreeCamera::SetSize(float min, float max)
{
    // Both limits are set before SetProcess, which clamps to them.
    maxSize = max;
    minSize = min;
    SetProcess(min);
}

void FreeCamera::SetSize(float max)
{
    minSize = 0;
    maxSize = max;
}

void FreeCamera::InitSize(int32_t x, int32_t y)
{
    maxWidth = float(x / 2);
    maxHeight = float(y / 2);
}

void FreeCamera::Clear()
{
    target = nullptr;
    status = Status::None;
}

void FreeCamera::OpenBlur()
{
    if (FogOfWarModel)
        FogOfWarModel->Open();
}

void FreeCamera::CloseBlur()
{
    if (FogOfWarModel)
        FogOfWarModel->Close();
}

void FreeCamera::OpenShow()
{
    if (!FogOfWar)
        return;
    show = true;
    FogOfWar->SetShow();
}

void FreeCamera::CloseShow()
{
    if (!FogOfWar)
        return;
    show = false;
    // The default team and not Open: SetShow made the show team the remembered one, so Open would
    // bring that back.
    FogOfWar->SetDefault();
}

void FreeCamera::OpenFog()
{
    if (FogOfWar && !show)
        FogOfWar->Open();
}

void FreeCamera::CloseFog()
{
    if (FogOfWar && !show)
        FogOfWar->Close();
}

void FreeCamera::UpdateCenter(Vec2f p)
{
    if (FogOfWar)
        FogOfWar->SetOffset(p);
}
