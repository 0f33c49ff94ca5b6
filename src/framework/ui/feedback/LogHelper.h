#pragma once

#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Label;

namespace Qel {

// Shows one line of the page's log on the label beside it.
class LogHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::All; }
    void BindObject(const Json& object) override;

private:
    Beside<Label> label;
};

}
