/*
 * Writes a value and its limit as a fraction, and caps the value at the limit.
 */
#include "framework/ui/numbers/TextProgressHelper.h"

#include "engine/view/ui/graphics/Label.h"

namespace Qel {

const FieldTable& TextProgressHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<TextProgressHelper>("TextProgressHelper")
                                        .Base<NodeHelper>()
                                        .Add("maxKey", &TextProgressHelper::maxKey, "Path of the limit")
                                        .Add("color", &TextProgressHelper::color, "Up to the limit")
                                        .Add("maxColor", &TextProgressHelper::maxColor, "Over the limit");
    return table;
}

void TextProgressHelper::BindObject(const Json& object)
{
    const Json value = dataKey.Get(object);
    const Json limit = maxKey.Get(object);
    // Being exactly at the limit is not over it: 5 of 5 keeps the normal colour, while 7 of 5
    // shows 5/5 in maxColor. The comparison uses whole numbers, but the text is made from the
    // values as read.
    const bool isOver = value.ToInt() > limit.ToInt();
    label.Get(*this).SetText(::Format("{0}/{1}", isOver ? limit : value, limit));
    label.Get(*this).SetColor(isOver ? maxColor : color);
}

}
