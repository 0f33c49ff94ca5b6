/*
 * Colours a selection ring and picks the part of a sign by whom an element belongs to. SelectTool
 * leaves the choice of tint to the Markers functions and falls back on the present colour when
 * they give none. SignTool switches between two child objects instead.
 */
#include "game/battlefield/markers/ElementMarkers.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/renderers/SpriteRenderer.h"
#include "game/rules/battle/Global.h"

const FieldTable& SelectTool::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SelectTool>("SelectTool")
            .Add("self", &SelectTool::self, "The tint for the player's own and the green side")
            .Add("partner", &SelectTool::partner, "For an ally and the blue side")
            .Add("enemy", &SelectTool::enemy, "For an enemy and the red side")
            .Add("renderer", &SelectTool::renderer, "The ring")
            .Add("radius", &SelectTool::radius, "Its scale at size 1");
    return table;
}

void SelectTool::Set(Relation r) const
{
    renderer->color = Markers::ByRelation(r, self, partner, enemy).value_or(renderer->color);
}

void SelectTool::Set(Identity i) const
{
    // The arguments follow the order red, green, blue, so the enemy tint comes first here, unlike
    // in the call for relations.
    renderer->color = Markers::ByIdentity(i, enemy, self, partner).value_or(renderer->color);
}

const FieldTable& SignTool::Fields()
{
    static const FieldTable table = FieldTable::Of<SignTool>("SignTool")
                                        .Add("second", &SignTool::second, "Shown for an enemy")
                                        .Add("three", &SignTool::three, "Shown for an ally")
                                        .Add("radius", &SignTool::radius, "Its scale at size 1");
    return table;
}

void SignTool::SetRelation(Relation r) const
{
    // Without this return, any other relation would switch both parts off.
    if (r != Relation::Enemy && r != Relation::Partner)
        return;
    second->SetActive(r == Relation::Enemy);
    three->SetActive(r == Relation::Partner);
}
