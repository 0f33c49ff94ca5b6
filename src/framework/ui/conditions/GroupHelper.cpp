/*
 * Switches a canvas group between two alphas by a bound bool; the red, green and blue of both
 * colours go unused here.
 */
#include "framework/ui/conditions/GroupHelper.h"

#include "engine/view/ui/layout/CanvasGroup.h"
#include "framework/ui/Beside.h"

namespace Qel {

const FieldTable& GroupHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<GroupHelper>("GroupHelper")
            .Base<NodeHelper>()
            .Add("group", &GroupHelper::group, "What becomes pale")
            .Add("disableColor", &GroupHelper::disableColor, "Its alpha is the group's for false")
            .Add("originColor", &GroupHelper::originColor, "Its alpha is the group's for true");
    return table;
}

void GroupHelper::Enabled()
{
    Required(group, "group").SetAlpha(originColor.a);
}

void GroupHelper::Disabled()
{
    // Sets the group's alpha outright, so repeated calls do not make it paler.
    Required(group, "group").SetAlpha(disableColor.a);
}

}
