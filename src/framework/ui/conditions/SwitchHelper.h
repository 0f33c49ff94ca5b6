#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/base/maths/Color.h"
#include "engine/view/audio/AudioClip.h"
#include "framework/core/settings/SoundType.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Button;
class Image;
class Toggle;

namespace Qel {

// A truth value that the player can switch: with a toggle, an image in two colours or two objects. What he
// wants is reported; the next bind shows it.
class SwitchHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnStart() override;
    void Switch();
    void Enabled();
    void Disabled();

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override;

private:
    Ref<AudioClip> clip;
    SoundType soundType = SoundType::None;
    Ref<::SceneObject> on;
    Ref<::SceneObject> off;
    bool click = false;
    bool isDisabled = false;
    bool isToggle = false;
    bool isImage = false;
    Color disableColor = {255, 255, 255, 0.4f};
    Color originColor = {255, 255, 255, 1};

    bool bound = false;
    Beside<::Toggle> toggle;
    Beside<::Button> button;
    Beside<::Image> image;
    Connection switched;
};

}
