#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/view/audio/AudioClip.h"
#include "framework/core/settings/SoundType.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Button;

namespace Qel {

// Hears of a button's clicks beside the page.
class ButtonNotice
{
public:
    virtual ~ButtonNotice() = default;

    virtual void Click() = 0;
};

// Reports the clicks of the button beside it; its value tells whether it can be pressed.
class ButtonHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnStart() override;
    void Set(ButtonNotice* heard) { notice = heard; }

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override;

private:
    void OnClick();

    Ref<AudioClip> clip;
    SoundType soundType = SoundType::None;
    UIEvent uiEvent = UIEvent::None;
    std::vector<Ref<NodeHelper>> list;
    bool isSwitch = false;
    bool invert = false;

    Beside<::Button> button;
    Ref<ButtonNotice> notice;
    Connection clicked;
};

}
