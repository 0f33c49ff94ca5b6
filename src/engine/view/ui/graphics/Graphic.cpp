/*
 * Keeps a picture as a shape in the object's own space and draws it through the object's
 * transform. Paint works out where the picture lands and which part of its space the clip shows,
 * and lets MustBuild decide whether the shape still serves. If not, it is built anew from the box
 * as it is now. The transformed vertices then go to the draw list, unless nothing of the picture
 * is in sight.
 */
#include "engine/view/ui/graphics/Graphic.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/graphics/Outline.h"
#include "engine/view/ui/layout/Rect.h"

#include <cmath>
#include <utility>

const FieldTable& Graphic::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Graphic>("Graphic")
            .Add("color", &Graphic::color, "Colour that the picture is tinted with")
            .Add("touchable", &Graphic::touchable,
                 "Stops the pointer; false lets it through to what lies below");
    return table;
}

void Graphic::SetColor(Color value)
{
    if (value == color)
        return;
    color = value;
    Redraw();
}

// Several calls before the next Paint unsettle the object once, as the first one clears isBuilt.
void Graphic::Redraw()
{
    // A new one has no object yet.
    if (std::exchange(isBuilt, false))
        Object().Unsettle();
}

Vec2f Graphic::PreferredSize() const
{
    return Box().Size();
}

bool Graphic::IsHit(Vec2f pixel) const
{
    return touchable && Box().Contains(pixel);
}

Rect& Graphic::Box() const
{
    return *Object().FindOrAdd<Rect>();
}

void Graphic::OnEnable()
{
    Box().graphic = this;
}

void Graphic::OnDisable()
{
    // Another graphic may have taken the place in the Rect since, and its entry must stay.
    if (Rect* rect = Object().Find<Rect>(); rect && rect->graphic == this)
        rect->graphic = nullptr;
}

bool Graphic::MustBuild(PixelPlace place)
{
    const auto isSame = [&place](const PixelPlace& other) {
        return place.scale == other.scale && Same(place.offset, other.offset);
    };
    const Rect& box = Box();
    // A scale that goes 1, 1.1, 1.2, 1.2 over four paints builds a sharp picture at the first and
    // again at the fourth.
    const bool hasRested = isSame(lastPlace);
    lastPlace = place;
    if (!isBuilt || IsOutdated() || !Identical(builtLow, box.Low()) || !Identical(builtHigh, box.High()))
        return true;
    if (shape.leftOut.Touches(seen) && !builtSeen.Holds(seen))
        return true;
    // What just moves or grows keeps its picture until it rests.
    return IsSharp() && hasRested && !isSame(builtPlace);
}

Extent Graphic::Paint(DrawList& list, RectI clip, float alpha)
{
    const float* m = Object().LocalToWorld().m;
    Vec2f origin = {m[12], m[13]};
    PixelPlace place = {.scale = std::hypot(m[0], m[1]), .offset = {}};
    if (place.scale <= 0)
        return Extent::Everything();
    if (IsSharp() && m[1] == 0)
    {
        // 10.7 is drawn at 11 with an offset of -0.3, which Build can allow for through
        // PixelOffset.
        const Vec2f exact = origin;
        origin = {std::round(exact.x), std::round(exact.y)};
        place.offset = exact - origin;
    }
    seen = Box().FromPixels(clip);
    if (MustBuild(place))
    {
        // Stored before Build, which may ask for PixelScale and PixelOffset.
        builtLow = Box().Low();
        builtHigh = Box().High();
        builtPlace = place;
        builtSeen = seen;
        isBuilt = true;
        shape.Clear();
        Build(shape);
        if (const Outline* outline = Object().Find<Outline>(); outline && !IsSharp())
            outline->Surround(shape);
        covered = {builtLow, builtHigh};
        covered.Include(shape.leftOut);
        for (const FlatVertex& vertex : shape.vertices)
            covered.Include(vertex.position);
    }
    if (shape.order.empty() || !covered.Touches(seen))
        return covered;

    // Kept between calls to save the allocation; all graphics share it, so no two may paint at
    // once.
    static std::vector<FlatVertex> onScreen;
    onScreen.clear();
    for (const FlatVertex& vertex : shape.vertices)
    {
        const Vec2f p = vertex.position;
        onScreen.push_back({{origin.x + m[0] * p.x + m[4] * p.y, origin.y + m[1] * p.x + m[5] * p.y},
                            vertex.uv,
                            alpha < 1 ? WithAlpha(vertex.color, alpha) : vertex.color});
    }
    list.Use(GetTexture(), clip);
    list.Triangles(onScreen, shape.order);
    return covered;
}
