#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// Fills its text into a template and passes the result to another node.
class FormatHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view text) override;

private:
    std::string format;
    Ref<NodeHelper> helper;
};

}
