/*
 * Moves its object to one edge of a box. Magnet takes the edge, adds the offset in the box's own
 * units and turns the sum into a position with ToPixels. It acts only when called, so a box that
 * changes later is not followed until the next call.
 */
#include "framework/ui/sizes/LocationExtend.h"

#include "engine/view/ui/layout/Rect.h"
#include "framework/ui/Beside.h"

namespace Qel {

const FieldTable& LocationExtend::Fields()
{
    static const FieldTable table =
        FieldTable::Of<LocationExtend>("LocationExtend")
            .Add("Rect", &LocationExtend::Rect, "The box to stick to")
            .Add("left", &LocationExtend::left, "At its left edge")
            .Add("top", &LocationExtend::top, "At its upper edge")
            .Add("right", &LocationExtend::right, "At its right edge")
            .Add("bottom", &LocationExtend::bottom, "At its lower edge")
            .Add("offset", &LocationExtend::offset, "Where the object goes from there");
    return table;
}

void LocationExtend::Magnet()
{
    const ::Rect& box = Required(Rect, "Rect");
    Vec2f edge;
    // The first flag that is set wins, in the order left, right, top, bottom, so two flags do not
    // make a corner. With none the object stays where it is.
    if (left)
        edge.x = box.Low().x;
    else if (right)
        edge.x = box.High().x;
    else if (top)
        edge.y = box.High().y;
    else if (bottom)
        edge.y = box.Low().y;
    else
        return;
    const Vec2f place = box.ToPixels(edge + Vec2f{offset.x, offset.y});
    Object().SetPosition({place.x, place.y, offset.z});
}

}
