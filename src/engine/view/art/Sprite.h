#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/assets/Asset.h"
#include "engine/view/art/Texture.h"

// A part of a texture with a size in canvas units. What is drawn larger than it is keeps its borders: the
// nine-slice parts of the interface are sprites.
class Sprite : public Asset
{
public:
    static constexpr AssetKind assetKind = AssetKind::Sprite;
    static const FieldTable& Fields();

    Ref<::Texture> texture;
    // In pixels of the texture, from its bottom left.
    Vec2f corner;
    Vec2f size;
    // Left, bottom, right, top in pixels; all 0 when the sprite simply stretches.
    Vec4f border;
    Vec2f pivot = {0.5f, 0.5f};
    // Interface sprites are drawn at double size: 2.
    float pixelsPerUnit = 2;
};
