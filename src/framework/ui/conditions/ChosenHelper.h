#pragma once

#include "framework/ui/Beside.h"
#include "framework/ui/conditions/CompareHelper.h"

class UiControl;

namespace Qel {

// While its condition holds, the control beside it has its selected look: for tabs, rows and cards.
class ChosenHelper : public CompareHelper
{
public:
    static const FieldTable& Fields();

    void Show() override;
    void Hide() override;

private:
    Beside<UiControl> control;
};

}
