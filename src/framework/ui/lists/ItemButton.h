#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/view/audio/AudioClip.h"
#include "framework/core/settings/SoundType.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Button;

namespace Qel {

// What the items of lists have in common: they can be pressed, if their data allows it.
class ItemButton : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnStart() override;
    void SetData(const Json& object) override;
    void BindClick();

private:
    bool button = false;
    Ref<AudioClip> clip;
    SoundType soundType = SoundType::None;
    UIEvent uiEvent = UIEvent::None;
    SelectKey disabledKey;
    bool invert = false;

    Beside<::Button> pressed;
    Connection clicked;
};

}
