/*
 * Keeps the box of a page as large as the screen in canvas units and its object scaled to pixels.
 * Refresh does both, on creation, on enabling, after a new match and at each resize while
 * connected. Enabled canvases also stand in one list, sorted by order.
 */
#include "engine/view/ui/layout/Canvas.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/layout/Rect.h"
#include "engine/view/window/Screen.h"

#include <algorithm>
#include <cmath>

namespace {

std::vector<Canvas*>& ActiveCanvases()
{
    static std::vector<Canvas*> canvases;
    return canvases;
}

Vec2f Pixels()
{
    return {float(Screen::Size().x), float(Screen::Size().y)};
}

}

const FieldTable& Canvas::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Canvas>("Canvas")
            .Add("resolution", &Canvas::resolution,
                 "The screen that sizes are meant for; [0, 0] for plain pixels")
            .Add("match", &Canvas::match, "On other screens 0 keeps the width, 1 the height")
            .Add("order", &Canvas::order, "Canvases with a higher number are drawn on top");
    return table;
}

float Canvas::ScaleFor(Vec2f resolution, Vec2f screen, float match)
{
    if (resolution.x <= 0 || resolution.y <= 0 || screen.x <= 0 || screen.y <= 0)
        return 1;
    // Mixes logarithms, so that twice as wide and half as high balance out: scales 2 and 0.5 at
    // match 0.5 give 1, where a plain mean gives 1.25.
    return std::exp2(Lerp(std::log2(screen.x / resolution.x), std::log2(screen.y / resolution.y), match));
}

Vec2f Canvas::Size() const
{
    return Pixels() / scale;
}

void Canvas::SetMatch(float value)
{
    if (value == match)
        return;
    match = value;
    Refresh();
}

void Canvas::Refresh()
{
    // Comes first, as Size divides by it.
    scale = ScaleFor(resolution, Pixels(), match);
    Object().SetLocalScale({scale, scale, scale});
    Rect* rect = Object().FindOrAdd<Rect>();
    rect->SetSize(Size());
    rect->SetPosition(Pixels() * 0.5f);
}

const std::vector<Canvas*>& Canvas::All()
{
    return ActiveCanvases();
}

void Canvas::OnEnable()
{
    std::vector<Canvas*>& all = ActiveCanvases();
    // Goes before the first higher order, so among equals the one enabled last is on top.
    const auto above =
        std::find_if(all.begin(), all.end(), [this](Canvas* other) { return other->order > order; });
    all.insert(above, this);
    resized = Screen::Resized().Add(UntilDestroyed([this](Vec2i) { Refresh(); }));
    // Catches up with a resize that came while it was disabled and not connected.
    Refresh();
}

void Canvas::OnDisable()
{
    std::erase(ActiveCanvases(), this);
    resized.Disconnect();
}
