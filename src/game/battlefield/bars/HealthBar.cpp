/*
 * Shows health as a fill coloured by relation, for one object or for each member of a squad.
 * HealthsBar keeps a list of HealthBar copies whose index matches the index of the health value
 * and of the squad member. InitHealths or SetHealths fills the list and decides which bars are
 * active, and Refresh then places the active ones on the screen.
 */
#include "game/battlefield/bars/HealthBar.h"

#include "engine/view/scene/Camera.h"
#include "engine/view/ui/graphics/Image.h"
#include "framework/core/geometry/ModelTools.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/battlefield/markers/Marker.h"
#include "game/battlefield/skins/UnitSkin.h"

const FieldTable& HealthBar::Fields()
{
    static const FieldTable table =
        FieldTable::Of<HealthBar>("HealthBar")
            .Add("self", &HealthBar::self, "The fill's colour for the player's own")
            .Add("partner", &HealthBar::partner, "For an ally")
            .Add("enemy", &HealthBar::enemy, "For an enemy")
            .Add("health", &HealthBar::health, "The fill")
            .Add("bg", &HealthBar::bg, "The groove")
            .Add("bgColor", &HealthBar::bgColor, "Its colour while there is health");
    return table;
}

void HealthBar::SetHealth(float h)
{
    health->SetFill(h);
    // The groove is recoloured only when health reaches or leaves 0. With 0.5, 0, 0, 0.3 in turn,
    // the second call makes it transparent, the third does nothing and the fourth restores
    // bgColor.
    if (std::exchange(zero, h == 0) != (h == 0))
        bg->SetColor(zero ? Color{0, 0, 0, 0} : bgColor);
}

void HealthBar::Set(Identity /*i*/, Group /*g*/, Relation r) const
{
    if (const auto color = Markers::ByRelation(r, self, partner, enemy))
        health->SetColor(*color);
}

const FieldTable& HealthsBar::Fields()
{
    static const FieldTable table =
        FieldTable::Of<HealthsBar>("HealthsBar")
            .Add("item", &HealthsBar::item, "Has a HealthBar; copied for each member");
    return table;
}

void HealthsBar::InitHealths(std::span<const int32_t> hs)
{
    // SetHealths touches only as many bars as it gets values, so surplus ones are hidden here.
    for (size_t i = hs.size(); i < list.size(); i++)
        list[i]->Hide();
    SetHealths(hs);
}

void HealthsBar::SetHealths(std::span<const int32_t> hs)
{
    while (list.size() < hs.size())
        list.emplace_back(Qel::ModelTools::Create(*item, &Object())->Find<HealthBar>());
    for (size_t i = 0; i < hs.size(); i++)
    {
        // A value of 75 gives a fill of 0.75; a value below 1 hides the whole bar.
        list[i]->SetHealth(float(hs[i]) / 100);
        list[i]->Object().SetActive(hs[i] >= 1);
    }
}

void HealthsBar::Set(Identity i, Group g, Relation r) const
{
    for (const Ref<HealthBar>& bar : list)
        bar->Set(i, g, r);
}

void HealthsBar::Refresh(const Velkarn::Elements::UnitElement& element, const Camera& camera) const
{
    const UnitSkin::Members& members = element.UnitSkin().list;
    // The two lists can differ in length, so only indices present in both are used.
    for (size_t i = 0; i < std::min(list.size(), members.size()); i++)
        if (const UnitSkinItem* member = members[i].Get(); member && list[i]->show())
        {
            // The bar stands at the top of the member: its position raised by its height, then
            // projected.
            const Vec3f point =
                camera.WorldToScreen(member->GetPosition() + Vec3f{0, member->GetHeight(), 0});
            list[i]->Object().SetPosition({point.x, point.y, 0});
        }
}
