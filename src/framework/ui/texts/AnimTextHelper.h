#pragma once

#include "engine/view/audio/AudioClip.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

#include <functional>

class Label;

namespace Qel {

// Types a text out, and reports End after it. It gets its text from other widgets: a data key reaches
// nothing.
class AnimTextHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;
    // Called when the whole text stands there.
    void Set(std::function<void()> callback) { done = std::move(callback); }
    // Shows the whole text at once, without reporting End.
    void Over();
    bool IsTyping() const { return isTyping; }

protected:
    BindDataType bindDataType() const override { return BindDataType::Int; }
    void BindText(std::string_view value) override;

private:
    float time = 1;
    Ref<AudioClip> clip;

    std::function<void()> done;
    bool isTyping = false;
    std::string text;
    double startTime = 0;
    Beside<::Label> label;
};

}
