#include "game/battlefield/panels/UnitPanel.h"

#include "engine/base/fields/FieldTable.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/overlays/OverlayCover.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/rules/battle/Global.h"
#include "game/rules/things/Unit.h"

const FieldTable& UnitPanel::Fields()
{
    static const FieldTable table =
        FieldTable::Of<UnitPanel>("UnitPanel")
            .Base<ElementPanel>()
            .Add("tint", &UnitPanel::tint, "Gets the relation: None, Self, Partner or Enemy");
    return table;
}

void UnitPanel::Init(Velkarn::Elements::UnitElement& unitElement)
{
    unit = &unitElement;
    if (tint)
        tint->SetValue(NameOf(Global::GetRelation(*unit->Data())));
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
    Object().SetActive(!Qel::OverlayCover::Hides(PlateBox({point.x, point.y})));
}
