#include "game/battlefield/panels/UnitPanel.h"

#include "engine/base/fields/FieldTable.h"
#include "game/battlefield/elements/UnitElement.h"

const FieldTable& UnitPanel::Fields()
{
    static const FieldTable table = FieldTable::Of<UnitPanel>("UnitPanel").Base<ElementPanel>();
    return table;
}

void UnitPanel::Init(Velkarn::Elements::UnitElement& unitElement)
{
    unit = &unitElement;
    // Behind the plates, whose numbers must stay readable.
    Object().SetSiblingIndex(0);
}

void UnitPanel::Refresh(const Camera& camera)
{
    if (!unit)
        return;
    if (const Qel::Skin* leader = unit->GetObject())
        Project(camera, leader->GetPosition(), leader->GetHeight());
    else
        Project(camera, unit->GetPosition(), unit->GetHeight());
    Object().SetPosition(point);
}
