#pragma once

#include "engine/base/maths/Color.h"
#include "engine/view/art/Sprite.h"
#include "engine/view/renderers/Renderer.h"

// A flat picture in the world, in the object's x-y plane and seen from both sides.
class SpriteRenderer : public Renderer
{
public:
    static const FieldTable& Fields();

    Ref<Sprite> sprite;
    Color color;

    void Show(SceneView& view) override;
};
