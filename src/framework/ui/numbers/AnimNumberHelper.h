#pragma once

#include "engine/view/audio/AudioClip.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

#include <functional>

class Label;

namespace Qel {

// Counts up to its number, and reports End there. Counting down goes to the target at once.
class AnimNumberHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void SetData(const Json& object) override;
    void OnUpdate() override;
    // Called at the end of each count.
    void Set(std::function<void()> callback) { done = std::move(callback); }

protected:
    BindDataType bindDataType() const override { return BindDataType::Int; }
    void BindInt(int32_t value) override;

private:
    SelectKey beforeKey;
    int32_t before = 0;
    float time = 1;
    Ref<AudioClip> clip;

    std::function<void()> done;
    bool isCounting = false;
    int32_t target = 0;
    double startTime = 0;
    Beside<::Label> label;
};

}
