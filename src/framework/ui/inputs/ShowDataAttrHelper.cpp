/*
 * Makes the authored attribute name the click data of a button.
 */
#include "framework/ui/inputs/ShowDataAttrHelper.h"

namespace Qel {

const FieldTable& ShowDataAttrHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<ShowDataAttrHelper>("ShowDataAttrHelper")
                                        .Base<ButtonHelper>()
                                        .Add("attrKey", &ShowDataAttrHelper::attrKey, "The attribute");
    return table;
}

void ShowDataAttrHelper::OnStart()
{
    ButtonHelper::OnStart();
    // Set after the base call, so that nothing done there can replace it.
    clickData = attrKey;
}

}
