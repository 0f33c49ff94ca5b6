/*
 * Colours small icon bars by side and shows emblems and levels. IconBar picks a sprite by group,
 * or by side where there is no group, while SideBar tints one background by side and a second one
 * by selection. PlayerBar and SimpleIconBar build on SideBar and start out unselected through
 * their Init.
 */
#include "game/battlefield/bars/SideBars.h"

#include "engine/view/art/Sprite.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/ui/NodeHelper.h"
#include "game/battlefield/markers/Marker.h"
#include "game/rules/battle/Global.h"

const FieldTable& IconBar::Fields()
{
    static const FieldTable table = FieldTable::Of<IconBar>("IconBar")
                                        .Add("red", &IconBar::red, "The emblem of the red side")
                                        .Add("green", &IconBar::green, "Of the green side")
                                        .Add("blue", &IconBar::blue, "Of the blue side")
                                        .Add("royal", &IconBar::royal, "Of the royal group")
                                        .Add("dark", &IconBar::dark, "Of the dark group")
                                        .Add("redTeam", &IconBar::redTeam, "Of the red group")
                                        .Add("blueTeam", &IconBar::blueTeam, "Of the blue group")
                                        .Add("icon", &IconBar::icon, "Shows the emblem")
                                        .Add("level", &IconBar::level, "Shows the level");
    return table;
}

void IconBar::Set(Identity i, Group g, Relation /*r*/) const
{
    // Both tables are indexed by enum value, so their order must follow the enums. Groups 1 to 4
    // are royal, dark, redTeam and blueTeam; sides 1 to 3 are red, green and blue, and side 0 has
    // no emblem.
    const Ref<Sprite> groups[] = {royal, dark, redTeam, blueTeam};
    const Ref<Sprite> sides[] = {nullptr, red, green, blue};
    // Group 2 gives index 1, dark. A group of value 0 wraps round to the largest size_t, fails the
    // bound and falls to the branch for sides. A group beyond the table that is not None changes
    // nothing.
    if (const size_t group = size_t(g) - 1; group < std::size(groups))
        ShowSprite(groups[group].Get());
    else if (g == Group::None && size_t(i) < std::size(sides))
        ShowSprite(sides[size_t(i)].Get());
}

void IconBar::ShowSprite(Sprite* img) const
{
    // Without a sprite the image keeps its old one, but its object is switched off, so nothing
    // stale is seen.
    if (img)
        icon->SetSprite(img);
    icon->Object().SetActive(img != nullptr);
}

void IconBar::SetLevel(int32_t l) const
{
    // Callers that want no level at all must hide the bar, as InfoBar does.
    level->SetText(std::to_string(l == 0 ? 1 : l));
}

const FieldTable& SideBar::Fields()
{
    static const FieldTable table = FieldTable::Of<SideBar>("SideBar")
                                        .Add("red", &SideBar::red, "The colour of the red side")
                                        .Add("green", &SideBar::green, "Of the green side")
                                        .Add("blue", &SideBar::blue, "Of the blue side")
                                        .Add("none", &SideBar::none, "Without a side")
                                        .Add("iconBg", &SideBar::iconBg, "Takes the side's colour")
                                        .Add("selectBg", &SideBar::selectBg, "Shows whether it is selected")
                                        .Add("selectColor", &SideBar::selectColor, "Its colour when it is")
                                        .Add("unSelectColor", &SideBar::unSelectColor, "Otherwise");
    return table;
}

void SideBar::Set(Identity i, Group /*g*/, Relation /*r*/) const
{
    // None has a colour of its own here, so a bar that loses its side is tinted back. Where
    // ByIdentity gives no colour, the last one stays.
    if (const auto color = i == Identity::None ? none : Markers::ByIdentity(i, red, green, blue))
        iconBg->SetColor(*color);
}

void SideBar::Select() const
{
    selectBg->SetColor(selectColor);
}

void SideBar::Cancel() const
{
    selectBg->SetColor(unSelectColor);
}

const FieldTable& PlayerBar::Fields()
{
    static const FieldTable table =
        FieldTable::Of<PlayerBar>("PlayerBar")
            .Base<SideBar>()
            .Add("robotIcon", &PlayerBar::robotIcon, "Shown for a computer player");
    return table;
}

const FieldTable& SimpleIconBar::Fields()
{
    static const FieldTable table = FieldTable::Of<SimpleIconBar>("SimpleIconBar")
                                        .Base<SideBar>()
                                        .Add("helper", &SimpleIconBar::helper, "Gets the icon's key");
    return table;
}

void SimpleIconBar::Init(std::string_view key) const
{
    // A bar that is set up again must not keep the selection of its earlier use.
    Cancel();
    helper->SetValue(key);
}
