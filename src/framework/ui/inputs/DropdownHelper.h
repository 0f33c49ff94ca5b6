/*
 * Declares the node that ties a drop-down to an integer in the data.
 */
#pragma once

#include "engine/base/calls/Signal.h"
#include "framework/ui/NodeHelper.h"

class DropDown;

namespace Qel {

// Reports which of the texts in the data the player chooses.
class DropdownHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnStart() override;
    void SetData(const Json& object) override;

protected:
    BindDataType bindDataType() const override { return BindDataType::Int; }
    void BindInt(int32_t value) override;

private:
    std::string GetText(const std::string& text) const;

    // Without it the texts are shown just as the data gives them, and local has no effect.
    bool online = false;
    bool local = false;
    Ref<::DropDown> dropdown;
    SelectKey select;

    Connection changed;
};

}
