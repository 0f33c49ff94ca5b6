/*
 * Shows whether a slot is filled, by swapping two faces or, without them, by switching the own
 * object.
 */
#include "framework/ui/lists/MultipleItemHelper.h"

namespace Qel {

const FieldTable& MultipleItemHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MultipleItemHelper>("MultipleItemHelper")
            .Base<ItemButton>()
            .Add("show", &MultipleItemHelper::show, "Its face while it is filled")
            .Add("hide", &MultipleItemHelper::hide, "Its face while it is empty")
            .Add("fix", &MultipleItemHelper::fix, "Without faces: it is there also while it is empty");
    return table;
}

void MultipleItemHelper::Init()
{
    if (show && hide)
    {
        // The faces join child before the base Init runs, so that it already finds them there.
        child.push_back(show);
        child.push_back(hide);
    }
    NodeHelper::Init();
}

void MultipleItemHelper::BindBool(bool isFilled)
{
    // Both faces are needed; with only one set, the slot is treated as having none, and fix then
    // leaves it as it is.
    if (show && hide)
    {
        show->Object().SetActive(isFilled);
        hide->Object().SetActive(!isFilled);
    }
    else if (!fix)
        Object().SetActive(isFilled);
}

}
