#pragma once

#include "engine/view/input/Input.h"
#include "framework/ui/NodeHelper.h"

#include <optional>

namespace Qel {

// Reports a click when a key is pressed for a moment.
class InputKeyHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnLateUpdate() override;

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }

private:
    Key code = Key::None;

    std::optional<double> pressed;
};

}
