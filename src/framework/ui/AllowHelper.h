#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// Base of the widgets that their truth value switches on and off.
class AllowHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override;
    // After "allow" has changed.
    virtual void OnAllowChange() {}

    bool allow = false;

private:
    bool invert = false;
};

}
