#pragma once

#include "engine/view/art/Sprite.h"
#include "engine/view/ui/graphics/Fill.h"
#include "engine/view/ui/graphics/Graphic.h"

// A sprite stretched over the box, its borders kept: panels, buttons, icons, bars. Without one it is a plain
// box in its colour.
class Image final : public Graphic
{
public:
    static const FieldTable& Fields();

    Sprite* GetSprite() const { return sprite.Get(); }
    void SetSprite(Sprite* value);
    float FillPart() const { return fill; }
    void SetFill(float value);
    // Clicks count only where the picture is at least so opaque.
    void SetHitAlpha(float value) { hitAlpha = value; }

    Vec2f PreferredSize() const override;
    bool IsHit(Vec2f pixel) const override;

protected:
    void Build(Shape& shape) override;
    const Texture* GetTexture() const override;

private:
    float AlphaAt(Vec2f own) const;

    Ref<Sprite> sprite;
    float fill = 1;
    FillWay fillWay = FillWay::Right;
    float hitAlpha = 0;
};
