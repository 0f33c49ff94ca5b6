/*
 * Keeps a label filled with one line about device, screen, camera and frame times. In each update
 * the key is handled first, then FindCamera settles which camera is measured, and Describe builds
 * the text from it. While the label's object is inactive, the last two steps are skipped.
 */
#include "framework/shell/developer/DeviceInfo.h"

#include "engine/base/Clock.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/window/Screen.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/shell/Game.h"

namespace Qel {

const FieldTable& DeviceInfo::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DeviceInfo>("DeviceInfo")
            .Add("text", &DeviceInfo::text, "Where the line is shown")
            .Add("list", &DeviceInfo::list, "The cameras to measure; all of the scene when there are none")
            .Add("toggleKey", &DeviceInfo::toggleKey, "Shows and hides the line");
    return table;
}

void DeviceInfo::OnUpdate()
{
    // Without a label the key does nothing either.
    if (!text)
        return;
    ::SceneObject& line = text->Object();
    if (Input::IsKeyDown(toggleKey))
        line.SetActive(!line.IsActive());
    if (!line.IsActive())
        return;
    FindCamera();
    text->SetText(Describe());
}

// When none is active, the last one is still measured.
void DeviceInfo::FindCamera()
{
    // The camera is kept as long as it is active, even if one earlier in the list becomes active
    // meanwhile.
    if (current && current->Object().IsActiveInHierarchy())
        return;
    // A copy, so that the scene's cameras do not end up in the list itself and are collected
    // afresh at each search.
    std::vector<Ref<Camera>> cameras = list;
    if (cameras.empty())
        for (Camera* camera : Camera::All())
            cameras.push_back(camera);
    for (const Ref<Camera>& camera : cameras)
        if (camera && camera->Object().IsActiveInHierarchy())
        {
            current = camera;
            return;
        }
}

std::string DeviceInfo::Describe() const
{
    const SystemInput& input = SystemInput::Get();
    const Screen::Timings timings = Screen::FrameTimings();
    // Without a camera both sizes are shown as zero.
    const Vec2i camera = current ? current->PixelSize() : Vec2i();
    const Vec2i scaled = current ? current->ScaledPixelSize() : Vec2i();
    const float frame = Clock::RealFrameTime();
    // The arguments must stay in the order of the numbers in the text. A frame of 0.016 seconds
    // shows 62 FPS, cut and not rounded, and one of no length shows 0 instead of dividing by it.
    return Format("device: {0}; platform: {1}; devicePlatform: {2}; canvas: {3}; screen: {4}; resolution: "
                  "{5}; current: {6}; camera: {7}; scaleCamera: {8}; Quality: {9}; FrameRate: {10}; FPS: "
                  "{11}; CPU: {12}; GPU: {13};",
                  Game::GetDevice(), Game::GetPlatform(), Game::GetDevicePlatform(), input.canvasSize,
                  input.screenSize, input.resolution, Screen::Size(), camera, scaled, Screen::QualityLevel(),
                  Screen::TargetFrameRate(), frame > 0 ? int(1 / frame) : 0, int(timings.cpu),
                  int(timings.gpu));
}

}
