/*
 * Turns a place into a medal or a number. BindInt sets the active state of all four targets on
 * each call, so nothing from an earlier place stays visible.
 */
#include "framework/ui/lists/RankHelper.h"

#include "engine/view/ui/graphics/Label.h"
#include "framework/ui/Beside.h"

namespace Qel {

const FieldTable& RankHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<RankHelper>("RankHelper")
                                        .Base<NodeHelper>()
                                        .Add("first", &RankHelper::first, "The medal of the first place")
                                        .Add("second", &RankHelper::second, "That of the second")
                                        .Add("thrid", &RankHelper::thrid, "That of the third")
                                        .Add("text", &RankHelper::text, "The label for other places");
    return table;
}

// Exactly one target ends up active: 2 shows the second medal and hides the label, while 4 hides
// the medals and shows "4". Zero and negative values also count as numbers.
void RankHelper::BindInt(int32_t value)
{
    Required(first, "first").SetActive(value == 1);
    Required(second, "second").SetActive(value == 2);
    Required(thrid, "thrid").SetActive(value == 3);
    const bool isNumber = value < 1 || value > 3;
    ::Label& label = Required(text, "text");
    // The text is written before the label is switched on, so it does not appear with an old
    // number.
    if (isNumber)
        label.SetText(::Format("{0}", value));
    label.Object().SetActive(isNumber);
}

}
