#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// One or several chosen among its children, kept in the page state by position.
class SelectChildHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    // What a child reports.
    void ChangeSelect(int32_t position, bool selected);

protected:
    BindDataType bindDataType() const override { return dataType; }
    void BindInt(int32_t value) override;
    void BindList(const Json& array) override;

private:
    void NumberChildren();

    BindDataType dataType = BindDataType::Int;
    Json actionList = Json::Array(); // of several: the page state's own
};

}
