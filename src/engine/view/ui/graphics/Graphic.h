#pragma once

#include "engine/base/maths/Extent.h"
#include "engine/tree/Component.h"
#include "engine/view/ui/graphics/Shape.h"

class FieldTable;
class Rect;

// Something drawn in the box of its object. A graphic of one's own derives from it and fills the shape; it is
// asked again only when the box, the scale or something it told with Redraw changed.
class Graphic : public Component
{
public:
    static const FieldTable& Fields();

    Color GetColor() const { return color; }
    void SetColor(Color value);
    void Redraw();

    // The size that shows everything; answered at once, on inactive objects too.
    virtual Vec2f PreferredSize() const;

    // Whether the pointer meets this graphic there.
    virtual bool IsHit(Vec2f pixel) const;
    void SetTouchable(bool value) { touchable = value; }

    // Adds the picture if it touches the clip. Answers what it covers, its box included, in its own space.
    Extent Paint(DrawList& list, RectI clip, float alpha);

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsSet() override { Redraw(); }

protected:
    virtual void Build(Shape& shape) = 0;
    // None for plain colour.
    virtual const Texture* GetTexture() const { return nullptr; }
    // Built for whole pixels: drawn on them, and built anew for every scale.
    virtual bool IsSharp() const { return false; }
    virtual bool IsOutdated() const { return false; }

    Rect& Box() const;
    uint32_t PackedColor() const { return PackColor(color); }
    // Of the screen, for each unit of the object's own space.
    float PixelScale() const { return builtPlace.scale; }
    // Of the object's origin from the whole pixel that it is drawn on.
    Vec2f PixelOffset() const { return builtPlace.offset; }
    const Shape& Built() const { return shape; }
    // The part of the object's own space that shows. What lies outside may be left out of the shape, if it is
    // told there: when it shows, the graphic is built anew.
    const Extent& Seen() const { return seen; }

private:
    struct PixelPlace
    {
        float scale = 1;
        Vec2f offset;
    };
    bool MustBuild(PixelPlace place);

    Color color;
    bool touchable = true;

    Shape shape;
    bool isBuilt = false;
    Extent covered;
    Extent seen;
    Extent builtSeen;
    Vec2f builtLow;
    Vec2f builtHigh;
    PixelPlace builtPlace;
    PixelPlace lastPlace;
};
