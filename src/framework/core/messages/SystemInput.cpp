/*
 * Holds the input state that the camera and widgets share. ReadPointer refreshes the first touch,
 * while SetArea stores the bounds that CheckInArea later tests, so an area must be set before that
 * test means anything.
 */
#include "framework/core/messages/SystemInput.h"

#include "engine/view/input/Input.h"

namespace Qel {

namespace {

bool IsInside(Vec2f point, Vec2f min, Vec2f max)
{
    return point.x > min.x && point.x < max.x && point.y > min.y && point.y < max.y;
}

}

SystemInput& SystemInput::Get()
{
    static SystemInput input;
    return input;
}

void SystemInput::ReadPointer()
{
    cancelled = Input::TouchCount() > 0 && Input::GetTouch(0).phase == Input::Phase::Cancelled;
    // With no touch down, cp keeps its last place, though cancelled has already gone back to
    // false.
    if (Input::TouchCount() > 0)
        cp = Input::GetTouch(0).position;
}

void SystemInput::Add(std::string_view key, Texture* texture)
{
    image[std::string(key)] = texture;
}

void SystemInput::SetArea(Vec3f newCenter, Vec3f halfExtent)
{
    center = newCenter;
    size = halfExtent * 2;
    // The y of both corners holds the world's z.
    minArea = {center.x - halfExtent.x, center.z - halfExtent.z};
    maxArea = {center.x + halfExtent.x, center.z + halfExtent.z};
}

bool SystemInput::CheckInArea(Vec3f position) const
{
    return IsInside({position.x, position.z}, minArea, maxArea);
}

bool SystemInput::CheckInScreen(Vec2f point) const
{
    return IsInside(point, screenMin, screenMax);
}

}
