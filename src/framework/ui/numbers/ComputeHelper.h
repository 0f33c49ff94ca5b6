/*
 * Declares a helper that reads two operands by path and hands their result to its children.
 */
#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// These values are paired with names in NamesOf, so both must change together.
enum class ComputeAction : int32_t
{
    Add = 0,
    Subtract = 1,
    Multiply = 2,
    Divide = 3
};
std::span<const EnumName> NamesOf(ComputeAction);

// Gives what two values make together to every child.
class ComputeHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::All; }
    void BindObject(const Json& object) override;

private:
    ComputeAction compute = ComputeAction::Add;
    SelectKey computeAKey;
    SelectKey computeBKey;
};

}
