/*
 * Registers the type with CompareHelper's fields and adds none itself.
 */
#include "framework/ui/conditions/SatisfyHelper.h"

const FieldTable& Qel::SatisfyHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<SatisfyHelper>("SatisfyHelper").Base<CompareHelper>();
    return table;
}
