/*
 * Colours the graphic beside it. A text looks up its colour in the list, and a bool picks
 * originColor or disableColor in the header; both ways end in SetColor, so the last bind decides.
 */
#include "framework/ui/selections/SelectColorHelper.h"

#include "engine/view/ui/graphics/Graphic.h"

#include <algorithm>

namespace Qel {

const FieldTable& SelectColorHelper::SelectColorItem::Fields()
{
    static const FieldTable table = FieldTable::Of<SelectColorItem>("SelectColorItem")
                                        .Add("key", &SelectColorItem::key, "The text that chooses it")
                                        .Add("color", &SelectColorItem::color, "The colour");
    return table;
}

const FieldTable& SelectColorHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SelectColorHelper>("SelectColorHelper")
            .Base<NodeHelper>()
            .Add("disableColor", &SelectColorHelper::disableColor, "For false")
            .Add("originColor", &SelectColorHelper::originColor, "For true")
            .Add("defaultColor", &SelectColorHelper::defaultColor, "For keys that the list lacks")
            .Add("list", &SelectColorHelper::list, "The colours by key");
    return table;
}

void SelectColorHelper::SetColor(Color color)
{
    graphic.Get(*this).SetColor(color);
}

void SelectColorHelper::BindText(std::string_view text)
{
    // An empty text never reaches the search: the colour stays as it was, and defaultColor is not
    // used.
    if (text.empty())
        return;
    // The first entry with the key wins, so a later duplicate has no effect.
    const auto found = std::ranges::find(list, text, &SelectColorItem::key);
    SetColor(found == list.end() ? defaultColor : found->color);
}

}
