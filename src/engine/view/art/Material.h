#pragma once

#include "engine/base/maths/Color.h"
#include "engine/tree/assets/Asset.h"
#include "engine/view/art/Texture.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

enum class BlendMode
{
    Opaque,
    Cutout,
    Fade,
    Transparent
};
std::span<const EnumName> NamesOf(BlendMode);

// What Painter::Copy does to an image on its way through a material.
enum class ImagePass
{
    Plain,
    Blur,    // over "_Radius" or "_Size" pixels
    CleanUp, // removes specks smaller than "_Size" pixels and keeps edges sharp
    Merge,   // lays "_Tex1" to "_Tex3" over the image
    Heat     // from "_Color2" where the image is clear or black to "_Color" where it is white
};
std::span<const EnumName> NamesOf(ImagePass);

// Clamped to bytes, red in the lowest.
uint32_t PackColor(Color color);

// How a surface is painted, as named values. The renderer knows "_Color" (also "Color"), which every vertex
// colour is multiplied with, "_MainTex", "_SrcBlend", "_DstBlend", "_ZWrite", "_ZTest" and the keywords that
// SetBlendMode switches. Lines fade to "_Color2" (also "Color2"), and image passes have values of their own.
// Everything else is kept for whoever asks.
class Material : public Asset
{
public:
    static constexpr AssetKind assetKind = AssetKind::Material;

    std::unique_ptr<Material> Copy() const;

    // "_Color"
    Color GetColor() const { return color; }
    void SetColor(Color value);
    uint32_t PackedColor() const { return packedColor; }

    // "_Color2", or the main colour while it is not set.
    Color SecondColor() const;

    ImagePass Pass() const { return pass; }
    void SetPass(ImagePass value) { pass = value; }

    // What was never set reads as white, 0, 0 and none.
    Color GetColor(std::string_view name) const;
    float GetFloat(std::string_view name) const;
    int32_t GetInt(std::string_view name) const;
    Texture* GetTexture(std::string_view name) const;
    void SetColor(std::string_view name, Color value);
    void SetFloat(std::string_view name, float value);
    void SetInt(std::string_view name, int32_t value);
    void SetTexture(std::string_view name, Texture* value);

    void SetKeyword(std::string_view keyword, bool on);

    // -1 leaves the order to the blend state. Higher queues are drawn later; from 2501 on from far to near.
    int RenderQueue() const { return renderQueue; }
    void SetRenderQueue(int value) { renderQueue = value; }

    // Sets the three blend values, the keywords and the queue.
    void SetBlendMode(BlendMode mode);

    // The same, read by the renderer for every object in every frame.
    struct Surface
    {
        int32_t sourceBlend = 1;
        int32_t targetBlend = 0;
        bool writesDepth = true;
        bool cutout = false;
        Ref<Texture> texture;
        bool testsDepth = true; // otherwise it covers what was drawn before, however near

        friend bool operator==(const Surface&, const Surface&) = default;
    };
    const Surface& GetSurface() const { return surface; }

private:
    template <class T>
    using Named = std::vector<std::pair<std::string, T>>;

    Color color;
    uint32_t packedColor = ~0u;
    Surface surface;
    int renderQueue = -1;
    ImagePass pass = ImagePass::Plain;
    Named<Color> colors;
    Named<float> floats;
    Named<int32_t> ints;
    Named<Ref<Texture>> textures;
    std::vector<std::string> keywords;
};
