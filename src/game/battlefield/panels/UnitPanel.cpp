/*
 * Places a squad's number and pennant by its leader. Init links the unit, and until then Refresh
 * does nothing; each Refresh then scales the plate, turns the pennant, projects the leader or,
 * without one, the unit itself, and keeps the result on the screen.
 */
#include "game/battlefield/panels/UnitPanel.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/hex/HexCube.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/NodeHelper.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/battlefield/skins/UnitSkin.h"
#include "game/rules/battle/Global.h"
#include "game/rules/things/Unit.h"

namespace {

Vec2f FirstStep(const std::vector<Vec2i>& path)
{
    // A path of fewer than two cells has no step, and gives zero.
    if (path.size() < 2)
        return {};
    const Vec3f step =
        Qel::HexCube::FromOffset(path[1]).ToPosition() - Qel::HexCube::FromOffset(path[0]).ToPosition();
    return {step.x, step.z};
}

}

const FieldTable& UnitPanel::Fields()
{
    static const FieldTable table =
        FieldTable::Of<UnitPanel>("UnitPanel")
            .Base<ElementPanel>()
            .Add("tint", &UnitPanel::tint, "Gets the relation: None, Self, Partner or Enemy")
            .Add("owner", &UnitPanel::owner,
                 "Gets the player's seat from 1 on, or online his side: Red, Green or Blue");
    return table;
}

void UnitPanel::Init(Velkarn::Elements::UnitElement& unitElement)
{
    unit = &unitElement;
    ShowSide();
    // Turn leaves the scale alone while NextSide is 0, so a flip from before would stay without
    // this.
    plate->Object().SetLocalScale({1, 1, 1});
    // Turns the step on the ground into pixels: (1.5, 0.5) becomes (150, 50) at scale 1.
    lead = FirstStep(unit->Data()->MoveProp.Positions) * (100 * Qel::SystemInput::Get().scale);
    // Behind the plates, whose numbers must stay readable.
    Object().SetSiblingIndex(0);
}

void UnitPanel::ShowSide() const
{
    const auto& data = *unit->Data();
    if (tint)
        tint->SetValue(NameOf(Global::GetRelation(data)));
    const Identity side = Global::GetIdentity(data.GetIdentity());
    if (owner)
        owner->SetValue(side == Identity::None ? std::to_string(data.GetIdentity())
                                               : std::string(NameOf(side)));
}

// Also above the head of a leader who marches on the other side of the way, but below that one's plate.
void UnitPanel::ProjectLeader(const Camera& camera, const UnitSkinItem& leader)
{
    const Vec3f seen = leader.Figure().Position(), way = leader.GetPosition();
    // Mirrors the figure across its way: way 10 and figure 12 give 8.
    Project(camera, way * 2 - seen, leader.GetHeight());
    const float other = point.y - 5 * Qel::SystemInput::Get().scale;
    // Project overwrites `point`, so the mirrored height is saved first. At scale 1, mirrored 300
    // and real 280 give max(280, 295) = 295.
    Project(camera, seen, leader.GetHeight());
    point.y = std::max(point.y, other);
}

// The pennant shows where the squad goes, so that nobody takes it for an arrow the other way.
void UnitPanel::Turn()
{
    if (const int32_t side = unit->NextSide(); side != 0)
        plate->Object().SetLocalScale({float(side), 1, 1});
}

void UnitPanel::Refresh(const Camera& camera)
{
    if (!unit)
        return;
    Shrink(camera);
    Turn();
    if (const auto& members = unit->UnitSkin().objs; !members.empty() && members.front())
        ProjectLeader(camera, *members.front());
    else
        Project(camera, unit->GetPosition(), unit->GetHeight());
    const Vec3f foot = camera.WorldToScreen(unit->GetPosition());
    KeepInSight({foot.x, foot.y});
}

void UnitPanel::Place()
{
    ElementPanel::Place();
    // The whole object goes off here, while a BuildPanel must stay on for its arrow.
    Object().SetActive(!isHidden);
}
