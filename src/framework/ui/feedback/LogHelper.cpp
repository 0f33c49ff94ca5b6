/*
 * Joins the date, category and value of the bound object with spaces and writes that line on the
 * label at each bind.
 */
#include "framework/ui/feedback/LogHelper.h"

#include "engine/view/ui/graphics/Label.h"

namespace Qel {

const FieldTable& LogHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<LogHelper>("LogHelper").Base<NodeHelper>();
    return table;
}

void LogHelper::BindObject(const Json& object)
{
    label.Get(*this).SetText(::Format("{0} {1} {2}", object["date"].ToText(), object["category"].ToText(),
                                      object["value"].ToText()));
}

}
