#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/view/audio/AudioClip.h"
#include "framework/core/settings/SoundType.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Slider;

namespace Qel {

// Reports the whole numbers that the player moves the slider beside it to; fixed, it is a bar.
class SliderHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnStart() override;
    void SetData(const Json& object) override;

protected:
    BindDataType bindDataType() const override { return dataType; }
    void BindInt(int32_t value) override { Show(float(value)); }
    void BindFloat(float value) override { Show(value); }

private:
    void Show(float value);

    Ref<AudioClip> clip;
    SoundType soundType = SoundType::None;
    SelectKey max;
    SelectKey min;
    bool isFixed = false;
    BindDataType dataType = BindDataType::Int;

    Beside<::Slider> slider;
    Connection changed;
    Connection released;
};

}
