/*
 * Sorts scene objects by distance, finds or adds components, moves pixels between textures and
 * render textures, and rolls a chance. The texture functions work on the caller's unique_ptr and
 * may replace what it holds, so a raw pointer to the earlier texture must not be kept across a
 * call.
 */
#include "framework/core/geometry/EngineTools.h"

#include "engine/view/Painter.h"

#include <algorithm>

namespace Qel::EngineTools {

std::vector<EngineObject*> SortObjects(std::span<EngineObject* const> objects, Vec3f position)
{
    // Each distance is computed once per object here rather than at every comparison of the sort.
    std::vector<std::pair<float, EngineObject*>> byDistance;
    byDistance.reserve(objects.size());
    for (EngineObject* object : objects)
        byDistance.emplace_back(Distance(object->GetPosition(), position), object);
    std::ranges::stable_sort(byDistance, {}, &std::pair<float, EngineObject*>::first);

    std::vector<EngineObject*> sorted;
    sorted.reserve(objects.size());
    for (const auto& [distance, object] : byDistance)
        sorted.push_back(object);
    return sorted;
}

Control* GetControl(const SceneObject& obj)
{
    return obj.Find<Control>();
}

Component* GetComponentRequire(const ComponentType& type, SceneObject& obj)
{
    Component* found = obj.Find(type);
    return found ? found : obj.Add(type);
}

void DataToTexture(int32_t x, int32_t y, std::span<const uint8_t> data, std::unique_ptr<Texture>& tex,
                   int32_t size)
{
    SetupTexture2D(x * size, y * size, tex, TextureFormat::Alpha8);
    uint8_t* pixel = tex->Pixels().data();
    // The data lies column by column, the pixels row by row. With x 2, y 3 and size 2 the texture
    // is 4 x 6; pixel row 3 in column 1 reads data[1 * 3 + 3 / 2], which is data[4], and writes it
    // twice. The data must hold x * y bytes.
    for (int32_t row = 0; row < y * size; row++)
        for (int32_t column = 0; column < x; column++)
            pixel = std::fill_n(pixel, size, data[size_t(column) * size_t(y) + size_t(row / size)]);
    tex->Apply();
}

void SetupTexture2D(int32_t x, int32_t y, std::unique_ptr<Texture>& tex, TextureFormat format)
{
    if (!tex || tex->Width() != x || tex->Height() != y || tex->Format() != format)
        tex = std::make_unique<Texture>(x, y, format);
}

void SetupRenderTexture(int32_t x, int32_t y, std::unique_ptr<RenderTexture>& rTex)
{
    // Resizes the existing object, so pointers to it stay valid, unlike in SetupTexture2D.
    if (rTex)
        rTex->Resize(x, y);
    else
        rTex = std::make_unique<RenderTexture>(x, y, 0);
}

void ToTexture2D(Painter& painter, RenderTexture& rTex, std::unique_ptr<Texture>& tex)
{
    // Rgba32 is set up first, as the copy below needs byte counts that agree; otherwise the
    // texture keeps the pixels it has.
    SetupTexture2D(rTex.Width(), rTex.Height(), tex, TextureFormat::Rgba32);
    painter.ReadBack(rTex);
    // Without a picture there is nothing to read.
    if (rTex.Pixels().size() == tex->Pixels().size())
        tex->Pixels() = rTex.Pixels();
    tex->Apply();
}

void ToRenderTexture(Painter& painter, const Texture& tex, std::unique_ptr<RenderTexture>& rTex)
{
    SetupRenderTexture(tex.Width(), tex.Height(), rTex);
    painter.Copy(tex, *rTex);
}

bool IsOk(SeededRandom& random, float ratio)
{
    // At a ratio of 0 or less no number is drawn, so the generator's sequence does not advance.
    return ratio > 0 && float(random.Next(0, 100)) < ratio;
}

}
