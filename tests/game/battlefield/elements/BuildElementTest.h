/*
 * Fixture for tests of a single building: it writes what the player sees of it, from skin and
 * plate to ring, effects, icons, selection and land, as one line of text. A test compares that
 * line whole, so a piece left over fails it just as a missing one does. The words come in a fixed
 * order, and there has to be exactly one building in view.
 */
#pragma once

#include "engine/view/ui/graphics/Image.h"
#include "framework/ui/selections/SelectImageHelper.h"
#include "framework/ui/texts/TextHelper.h"
#include "game/battlefield/skins/BuildSkin.h"
#include "game/skills/effects/BuffEffect.h"
#include "tests/game/battlefield/ElementsTest.h"

class BuildElementTest : public ElementsTest
{
protected:
    // All that is seen of the only build on the map.
    std::string Seen()
    {
        // Changes show only after some frames, so the reading waits for them.
        Run(5);
        const BuildElement& element = *Active<BuildElement>().at(0);
        const BuildPanel& plate = *element.Panel;
        const Image& icon = *plate.imageHelper->Object().Find<Image>();
        std::string seen = Active<BuildSkin>().at(0)->Object().Name();
        // Keeps what follows the last slash. Without a slash rfind gives npos, which plus one is
        // 0, and the name stays whole.
        seen = seen.substr(seen.rfind('/') + 1) + " " + plate.numText->GetText();
        seen += " " + ToText(icon.GetColor()) + " " + icon.GetSprite()->Name();
        seen += plate.image->Object().IsActiveInHierarchy() ? " clock" : "";
        seen += (plate.isBase ? " of " : "") + plate.nameText->Object().Find<Label>()->GetText();
        for (const ShowRange* ring : Active<ShowRange>())
            seen += Format(" ring {0}", ring->size);
        for (size_t i = Active<Qel::BuffEffect>().size(); i > 0; i--)
            seen += " effect";
        // Only active children count, since icons that are switched off may stay in the list.
        for (size_t i = 0; i < plate.buffList->Object().ChildCount(); i++)
            seen += plate.buffList->Object().Child(i)->IsActive() ? " icon" : "";
        seen += element.BuildSkin()->selectRenderer->Object().IsActiveInHierarchy() ? " selected" : "";
        // Owners come in rising order. One without a border, or with an empty one, adds nothing.
        for (const int32_t owner : {1, 2, 3})
            if (const AreaShow* border = Qel::AreaService::single()->GetShow(*battle.FindAccount(owner)))
                seen += border->Loops().empty() ? "" : Format(" land {0}", owner);
        return seen;
    }

    // Colour and icon in the form in which Seen writes them.
    const std::string own = ToText(FromHex(0x4FE3A1)) + " icons/own";
    const std::string enemy = ToText(FromHex(0xFF7A6B)) + " icons/enemy";
    const std::string neutral = ToText(FromHex(0xD8D0E4)) + " icons/none";
};
