#pragma once

#include "engine/base/calls/Signal.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class TextField;

namespace Qel {

// Reports what the player types into the field beside it.
class InputHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnStart() override;

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view text) override;

private:
    Beside<::TextField> field;
    Connection changed;
};

}
