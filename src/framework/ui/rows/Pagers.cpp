/*
 * Shows one element of an array at a time, with arrows that tell whether one can move on. The map
 * carousel filters the array into its own copy, finds the current map by id and fills three cards,
 * wrapping round at the ends. The tutorial pager stores no page and reads the index from the bound
 * data. In both, a step reports a change and leaves the cards as they are until the next bind.
 */
#include "framework/ui/rows/Pagers.h"

namespace Qel {

namespace {

// A card that is not set is left out. Otherwise the pager is bound to its events before the card
// gets its data.
void GiveCard(NodeHelper& pager, const Ref<NodeHelper>& card, const Json& element)
{
    if (!card)
        return;
    pager.BindEvent(card.Get());
    card->SetData(ObjectOrEmpty(element));
}

void GiveArrow(const Ref<NodeHelper>& arrow, bool value)
{
    if (arrow)
        arrow->SetValue(value);
}

}

const FieldTable& MapListHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MapListHelper>("MapListHelper")
            .Base<NodeHelper>()
            .Add("center", &MapListHelper::center, "The current card")
            .Add("right", &MapListHelper::right, "The next card")
            .Add("left", &MapListHelper::left, "The previous card")
            .Add("rightButton", &MapListHelper::rightButton, "Gets whether switching is allowed")
            .Add("leftButton", &MapListHelper::leftButton, "Gets the same")
            .Add("currentKey", &MapListHelper::currentKey, "Path of the current map's id")
            .Add("openKey", &MapListHelper::openKey, "Path of whether switching is allowed")
            .Add("soloKey", &MapListHelper::soloKey, "Path of whether maps for one player count")
            .Add("idKey", &MapListHelper::idKey, "Path in each element of its id")
            .Add("peopleKey", &MapListHelper::peopleKey, "Path in each element of its number of players");
    return table;
}

void MapListHelper::BindList(const Json& array)
{
    GiveArrow(rightButton, openKey.Get(data).ToBool());
    GiveArrow(leftButton, openKey.Get(data).ToBool());
    const std::string currentId = currentKey.Get(data).ToText();
    const bool solo = soloKey.Get(data).ToBool();
    kept = Json::Array();
    current = -1;
    for (size_t i = 0; i < array.Count(); i++)
    {
        // For one player count the maps all stay; otherwise a map needs more than one player.
        if (solo || peopleKey.Get(array[i]).ToInt() > 1)
            kept.Append(array[i]);
        // The place is counted among the kept maps, not in the array. If a map for one player is
        // filtered out before two others, the last of the three has place 1.
        if (idKey.Get(array[i]).ToText() == currentId)
            current = Count() - 1;
    }
    GiveCard(*this, center, kept[current]);
    // The ends wrap round: with three maps and the first one current, the left card shows place 2
    // and the right one place 1. With a single map, all three cards show it.
    GiveCard(*this, left, kept[current == 0 ? Count() - 1 : current - 1]);
    GiveCard(*this, right, kept[current + 1 == Count() ? 0 : current + 1]);
}

// The place moves at once, so a second step before the next bind goes on from the new map. With no
// maps there is no id to report, and Prev would arrive here with -1.
void MapListHelper::MoveTo(int32_t place)
{
    if (Count() == 0)
        return;
    current = place;
    Change(std::string_view(idKey.Get(kept[current]).ToText()));
}

const FieldTable& TeachListHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TeachListHelper>("TeachListHelper")
            .Base<NodeHelper>()
            .Add("center", &TeachListHelper::center, "The current page")
            .Add("right", &TeachListHelper::right, "Gets whether a page follows")
            .Add("left", &TeachListHelper::left, "Gets whether one comes before")
            .Add("btn", &TeachListHelper::btn, "Gets whether it is the last page")
            .Add("indexKey", &TeachListHelper::indexKey, "Path of the current page's index");
    return table;
}

void TeachListHelper::BindList(const Json& array)
{
    // Compared in 64 bits, so that adding 1 cannot overflow and signed is not compared with
    // unsigned. With four pages, index 3 is the last: the right arrow gets false and the button
    // true.
    const bool isLast = int64_t(Page()) + 1 == int64_t(array.Count());
    GiveArrow(right, !isLast);
    GiveArrow(left, Page() != 0);
    GiveArrow(btn, isLast);
    GiveCard(*this, center, array[Page()]);
}

}
