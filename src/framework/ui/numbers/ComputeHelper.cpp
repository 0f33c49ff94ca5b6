/*
 * Works out one number from two paths in the bound object and passes it on to the child helpers.
 * It shows nothing itself: what becomes of the result is up to each child's SetValue.
 */
#include "framework/ui/numbers/ComputeHelper.h"

namespace Qel {

std::span<const EnumName> NamesOf(ComputeAction)
{
    static constexpr EnumName names[] = {{0, "Add"}, {1, "Subtract"}, {2, "Multiply"}, {3, "Divide"}};
    return names;
}

const FieldTable& ComputeHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ComputeHelper>("ComputeHelper")
            .Base<NodeHelper>()
            .Add("compute", &ComputeHelper::compute, "What is done with the two values")
            .Add("computeAKey", &ComputeHelper::computeAKey, "Path of the first")
            .Add("computeBKey", &ComputeHelper::computeBKey, "Path of the second");
    return table;
}

void ComputeHelper::BindObject(const Json& object)
{
    // Both paths are needed; with either unset the children keep what they had.
    if (computeAKey.IsEmpty() || computeBKey.IsEmpty())
        return;
    const float a = computeAKey.Get(object).ToFloat();
    const float b = computeBKey.Get(object).ToFloat();
    // Order matters for two of the actions: 6 and 4 give 2 for Subtract and 1.5 for Divide, which
    // is also the branch for whatever the first three don't match.
    const float result = compute == ComputeAction::Add        ? a + b
                         : compute == ComputeAction::Subtract ? a - b
                         : compute == ComputeAction::Multiply ? a * b
                                                              : a / b;
    for (const Ref<NodeHelper>& node : child)
        if (node)
            node->SetValue(result);
}

}
