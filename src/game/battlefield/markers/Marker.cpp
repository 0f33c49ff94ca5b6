/*
 * Shows and hides markers and holds the tinting and scaling that they share. The two colour
 * lookups return nothing for a value outside their range, which lets the caller keep what it has.
 */
#include "game/battlefield/markers/Marker.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/renderers/Renderer.h"
#include "game/rules/battle/Global.h"

void Marker::Show()
{
    show = true;
    Object().SetActive(true);
}

void Marker::Hide()
{
    show = false;
    Object().SetActive(false);
}

std::optional<Color> Markers::ByRelation(Relation r, Color self, Color partner, Color enemy)
{
    // Relies on Partner lying between Self and Enemy in the enum.
    if (r < Relation::Self || r > Relation::Enemy)
        return {};
    return r == Relation::Self ? self : r == Relation::Partner ? partner : enemy;
}

std::optional<Color> Markers::ByIdentity(Identity i, Color red, Color green, Color blue)
{
    if (i < Identity::Red || i > Identity::Blue)
        return {};
    return i == Identity::Red ? red : i == Identity::Green ? green : blue;
}

void Markers::Tint(const SceneObject& object, Color color)
{
    for (Renderer* renderer : object.FindBelow<Renderer>())
        renderer->OwnMaterial()->SetColor(color);
}

void Markers::CoverCells(SceneObject& marker, float size, float step)
{
    // Size 1 gives one step, size 3 gives five: the own cell and two on either side.
    const float width = (2 * size - 1) * step;
    marker.SetLocalScale({width, 1, width});
}
