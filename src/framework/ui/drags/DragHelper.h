#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// Hangs at the pointer while its value is true, and goes home then.
class DragHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnStart() override;
    void OnUpdate() override;

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override;

private:
    bool invert = false;

    bool allow = false;
    bool isAway = false;
    Vec3f home;
};

}
