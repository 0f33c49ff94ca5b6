#include "framework/ui/sticks/Pinch.h"

#include "engine/view/input/Input.h"

#include <utility>

namespace Qel {

float Pinch::Step()
{
    const Input::Touch& second = Input::GetTouch(1);
    const float before = std::exchange(distance, Distance(Input::GetTouch(0).position, second.position));
    return second.phase == Input::Phase::Began ? 0 : (distance - before) / 100;
}

}
