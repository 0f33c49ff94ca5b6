/*
 * Resets the state that builds and units share, and has the plate redrawn in a step where
 * BuffManager's Check returns true. BuffManager must be set before the first Step.
 */
#include "game/battlefield/elements/BattleElement.h"

#include "engine/base/fields/FieldTable.h"
#include "game/battlefield/skins/BuffManager.h"

namespace Velkarn::Elements {

const FieldTable& BattleElement::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BattleElement>("BattleElement")
            .Base<CoreElement>()
            .Add("panelKey", &BattleElement::panelKey, "Begins the name of its panel's template")
            .Add("BuffManager", &BattleElement::BuffManager, "Mirrors its buffs");
    return table;
}

void BattleElement::OnInit()
{
    CoreElement::OnInit();
    signNum = 0;
    // A `destroy` left set would make BattleService pass the unit over.
    willDestroy = destroy = false;
}

void BattleElement::Step()
{
    if (BuffManager->Check())
        ShowBuffs();
}

void BattleElement::Unsupported()
{
    throw std::logic_error("This is not implemented for the elements of a map");
}

}
