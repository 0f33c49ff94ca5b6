/*
 * Sets up a mark that points in a direction, with a colour and either a number or an icon.
 */
#include "game/battlefield/bars/TrackBar.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/ui/media/ImageHelper.h"

#include <numbers>

const FieldTable& TrackBar::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TrackBar>("TrackBar")
            .Add("arrow", &TrackBar::arrow, "Points up when it is not turned")
            .Add("image", &TrackBar::image, "Takes the colour")
            .Add("text", &TrackBar::text, "Shows the number")
            .Add("icon", &TrackBar::icon, "Shows the icon")
            .Add("inset", &TrackBar::inset, "How far it draws back from its parent, to stay on the screen");
    return table;
}

void TrackBar::SetNum(int32_t i)
{
    text->SetText(std::to_string(i));
    text->Object().SetActive(true);
    icon->Object().SetActive(false);
}

void TrackBar::SetIcon(std::string_view i)
{
    icon->SetValue(i);
    text->Object().SetActive(false);
    icon->Object().SetActive(true);
}

void TrackBar::SetColor(Color c)
{
    image->SetColor(c);
}

void TrackBar::SetUp(Vec3f up)
{
    // Up (0, 1) gives 0 degrees and right (1, 0) gives -90, a clockwise quarter turn of an arrow
    // that points up.
    arrow->SetLocalRotation(FromEuler({0, 0, std::atan2(-up.x, up.y) * 180 / std::numbers::pi_v<float>}));
    // With an inset of 20 and up (1, 0) the mark moves to (-20, 0) from its parent, against the
    // arrow.
    if (inset != 0)
        Object().SetLocalPosition(up * -inset);
}

Extent TrackBar::Box() const
{
    const Rect& rect = *Object().Find<Rect>();
    // The parent's position is the point at the edge from which the inset draws back; including it
    // makes the box cover the gap as well. The bar therefore needs a parent and a Rect.
    const Vec3f edge = Object().Parent()->Position();
    Extent box = {rect.ToPixels(rect.Low()), rect.ToPixels(rect.High())};
    box.Include(Vec2f{edge.x, edge.y});
    return box;
}
