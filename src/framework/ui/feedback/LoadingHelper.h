#pragma once

#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"

class ProgressHelper;

namespace Qel {

// Drives a bar from now until an end time: up, or down for the direction -1.
class LoadingHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void UpdateLoading();

protected:
    BindDataType bindDataType() const override { return BindDataType::Object; }
    void BindObject(const Json& object) override;

private:
    Ref<ProgressHelper> Progress;
    float refreshTime = 0.25f;
    std::string timeKey = "time";
    std::string directionKey = "direction";

    int32_t direction = 0;
    int32_t endTime = 0; // in game time
    double startTime = 0;
    NeededSettings needed;
};

}
