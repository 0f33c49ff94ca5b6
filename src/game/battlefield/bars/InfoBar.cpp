/*
 * Passes level and buffs on to the pieces of an information bar, and switches the icon and the
 * buff list on and off.
 */
#include "game/battlefield/bars/InfoBar.h"

#include "framework/ui/NodeHelper.h"

const FieldTable& InfoBar::Fields()
{
    static const FieldTable table = FieldTable::Of<InfoBar>("InfoBar")
                                        .Add("title", &InfoBar::title, "The name or status")
                                        .Add("icon", &InfoBar::icon, "The level")
                                        .Add("health", &InfoBar::health, "The health")
                                        .Add("buffList", &InfoBar::buffList, "Gets the buffs");
    return table;
}

void InfoBar::SetLevel(int32_t level) const
{
    // Level 0 is not passed on, because IconBar would write it as 1; the icon is hidden instead.
    icon->Object().SetActive(level != 0);
    if (level != 0)
        icon->SetLevel(level);
}

void InfoBar::ShowBuff() const
{
    buffList->Object().SetActive(true);
}

void InfoBar::HideBuff() const
{
    buffList->Object().SetActive(false);
}

void InfoBar::RefreshBuff(const JsonArray& arr) const
{
    buffList->SetValue(arr);
}
