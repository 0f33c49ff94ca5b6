#pragma once

#include "engine/view/audio/AudioClip.h"
#include "engine/view/ui/PointerHandler.h"
#include "framework/core/settings/SoundType.h"
#include "framework/ui/NodeHelper.h"

#include <optional>

namespace Qel {

// Tells clicks, double clicks and long presses apart and reports them as events, with every press, release
// and held frame.
class ClickHelper : public NodeHelper, public PointerHandler
{
public:
    static const FieldTable& Fields();

    int Takes() const override { return Press; }
    void OnPress(const PointerEvent&) override;
    void OnRelease(const PointerEvent&) override;
    void OnUpdate() override { Recognise(); }
    // Or a click would come when the widget is shown again.
    void OnDisable() override { Finish(UIEvent::None); }

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override;

private:
    void Recognise();
    void Finish(UIEvent event);

    Ref<AudioClip> clip;
    SoundType soundType = SoundType::None;
    std::vector<Ref<NodeHelper>> list;
    bool invert = false;

    // Of the present gesture, in seconds of game time.
    std::optional<double> pressed;
    std::optional<double> released;
    bool isSecond = false;
    bool isHeld = false;
};

}
