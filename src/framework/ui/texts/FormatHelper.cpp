/*
 * Puts a bound text into the template and hands the result straight on to the helper node as its
 * value, keeping nothing, so the same text bound twice is passed on twice.
 */
#include "framework/ui/texts/FormatHelper.h"

#include "framework/ui/Beside.h"

namespace Qel {

const FieldTable& FormatHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<FormatHelper>("FormatHelper")
            .Base<NodeHelper>()
            .Add("format", &FormatHelper::format, "Template with the text as {0}")
            .Add("helper", &FormatHelper::helper, "The node that gets the result");
    return table;
}

void FormatHelper::BindText(std::string_view text)
{
    Required(helper, "helper").SetValue(std::string_view(::Format(format, text)));
}

}
