#pragma once

#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Image;

namespace Qel {

// Drains the image beside it until the game time that it is bound to, then hides it.
class CoolTimeHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;

protected:
    BindDataType bindDataType() const override { return BindDataType::Float; }
    void Init() override;
    void BindFloat(float value) override;

private:
    Beside<Image> image;
    bool running = false;
    double startTime = 0;
    float endTime = 0;
};

}
