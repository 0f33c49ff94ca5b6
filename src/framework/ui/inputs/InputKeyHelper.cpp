/*
 * Turns a short key press into Click, checked once in each late update.
 */
#include "framework/ui/inputs/InputKeyHelper.h"

#include "engine/base/Clock.h"

namespace Qel {

const FieldTable& InputKeyHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<InputKeyHelper>("InputKeyHelper")
                                        .Base<NodeHelper>()
                                        .Add("code", &InputKeyHelper::code, "The key");
    return table;
}

void InputKeyHelper::OnLateUpdate()
{
    constexpr double longest = 0.3;
    if (Input::IsKeyDown(code))
        pressed = Clock::GameTime();
    // Down at 2.0, a release at 2.2 clicks and one at 2.4 does not; pressed then stays until the
    // next key down replaces it.
    if (!Input::IsKeyUp(code) || !pressed || Clock::GameTime() >= *pressed + longest)
        return;
    pressed.reset();
    Click();
}

}
