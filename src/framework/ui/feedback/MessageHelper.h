#pragma once

#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"

namespace Qel {

// Calls a method of another component, by name, at each bind of true.
class MessageHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override;

private:
    std::string message;
    Ref<Component> item;
    bool invert = false;

    NeededSettings needed;
};

}
