#pragma once

#include "framework/ui/NodeHelper.h"
#include "framework/ui/time/TimedShare.h"

namespace Qel {

// Reports a change from 0 to 1 in each frame while its time runs, then End. True starts it for "time"
// seconds; a number is the game time at which it ends.
class TimerHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;

protected:
    BindDataType bindDataType() const override { return dataType; }
    void BindBool(bool value) override;
    void BindFloat(float value) override;

private:
    float time = 0;
    BindDataType dataType = BindDataType::Bool;
    EaseType easeType = EaseType::linear;

    TimedShare run;
    bool open = false;
    float endTime = 0;
};

}
