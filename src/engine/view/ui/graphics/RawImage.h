#pragma once

#include "engine/view/art/Texture.h"
#include "engine/view/ui/graphics/Graphic.h"

// A whole texture in the box: photos of the map, pictures drawn by cameras.
class RawImage final : public Graphic
{
public:
    static const FieldTable& Fields();

    Texture* GetPicture() const { return texture.Get(); }
    void SetPicture(Texture* value);

    Vec2f PreferredSize() const override;

protected:
    void Build(Shape& shape) override;
    const Texture* GetTexture() const override { return texture.Get(); }

private:
    Ref<Texture> texture;
};
