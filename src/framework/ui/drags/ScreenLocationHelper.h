#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// Goes to the pointer each time it is told true by another widget.
class ScreenLocationHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    void BindBool(bool value) override;

private:
    Vec2f offset;
};

}
