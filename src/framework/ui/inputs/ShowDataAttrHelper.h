#pragma once

#include "framework/ui/inputs/ButtonHelper.h"

namespace Qel {

// A button that reports the name of an attribute.
class ShowDataAttrHelper : public ButtonHelper
{
public:
    static const FieldTable& Fields();

    void OnStart() override;

private:
    std::string attrKey;
};

}
