/*
 * Keeps a material's values by name and routes the names the renderer reads per object to fields
 * of their own. A setter and its getter test for the same special names first, and what is left
 * goes to one list per value type, searched from front to back. The main colour is held twice, as
 * floats and packed, so it has to change through SetColor. SetBlendMode goes through the same
 * named setters, so the surface and the keywords move together.
 */
#include "engine/view/art/Material.h"

#include "engine/base/maths/Vectors.h"

#include <algorithm>

namespace {

// Returns the value by copy, or `missing` when the name is not in the list, so a lookup never adds
// an entry.
template <class T>
T Get(const std::vector<std::pair<std::string, T>>& list, std::string_view name, T missing)
{
    for (const auto& [key, value] : list)
        if (key == name)
            return value;
    return missing;
}

// Overwrites an entry in place or appends one, which keeps names unique and lets Get stop at its
// first match.
template <class T>
void Set(std::vector<std::pair<std::string, T>>& list, std::string_view name, T value)
{
    for (auto& [key, known] : list)
        if (key == name)
        {
            known = value;
            return;
        }
    list.emplace_back(name, value);
}

bool IsMainColor(std::string_view name)
{
    return name == "_Color" || name == "Color";
}

// Both spellings share one entry: a colour set as "Color2" is found as "_Color2", the key
// SecondColor asks for.
std::string_view ColorKey(std::string_view name)
{
    return name == "Color2" ? "_Color2" : name;
}

}

std::span<const EnumName> NamesOf(BlendMode)
{
    // Static, so the returned span stays valid after the call. The numbers follow the order of the
    // enumerators and have to change with them.
    static constexpr EnumName names[] = {{0, "Opaque"}, {1, "Cutout"}, {2, "Fade"}, {3, "Transparent"}};
    return names;
}

std::span<const EnumName> NamesOf(ImagePass)
{
    static constexpr EnumName names[] = {
        {0, "Plain"}, {1, "Blur"}, {2, "CleanUp"}, {3, "Merge"}, {4, "Heat"}};
    return names;
}

uint32_t PackColor(Color color)
{
    // Adding 0.5 rounds to the nearest byte: 0.5 gives 127.5 + 0.5 = 128, and 1 gives 255.5, cut
    // to 255. Opaque red becomes 0xFF0000FF.
    const auto byte = [](float part) { return uint32_t(Clamp01(part) * 255 + 0.5f); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

std::unique_ptr<Material> Material::Copy() const
{
    auto copy = std::make_unique<Material>();
    copy->SetName(Name());
    // Goes through the setter so that the packed colour of the copy is filled in as well.
    copy->SetColor(color);
    copy->surface = surface;
    copy->renderQueue = renderQueue;
    copy->pass = pass;
    copy->colors = colors;
    copy->floats = floats;
    copy->ints = ints;
    copy->textures = textures;
    copy->keywords = keywords;
    return copy;
}

void Material::SetColor(Color value)
{
    color = value;
    packedColor = PackColor(value);
}

Color Material::GetColor(std::string_view name) const
{
    return IsMainColor(name) ? color : Get(colors, ColorKey(name), Color());
}

Color Material::SecondColor() const
{
    return Get(colors, "_Color2", color);
}

float Material::GetFloat(std::string_view name) const
{
    return Get(floats, name, 0.0f);
}

// The surface flags come back as 0 or 1, whatever was set: 7 stored under "_ZWrite" reads as 1.
int32_t Material::GetInt(std::string_view name) const
{
    if (name == "_SrcBlend")
        return surface.sourceBlend;
    if (name == "_DstBlend")
        return surface.targetBlend;
    if (name == "_ZWrite")
        return surface.writesDepth;
    if (name == "_ZTest")
        return surface.testsDepth;
    return Get(ints, name, 0);
}

Texture* Material::GetTexture(std::string_view name) const
{
    return name == "_MainTex" ? surface.texture.Get() : Get(textures, name, Ref<Texture>()).Get();
}

void Material::SetColor(std::string_view name, Color value)
{
    if (IsMainColor(name))
        SetColor(value);
    else
        Set(colors, ColorKey(name), value);
}

void Material::SetFloat(std::string_view name, float value)
{
    Set(floats, name, value);
}

void Material::SetInt(std::string_view name, int32_t value)
{
    if (name == "_SrcBlend")
        surface.sourceBlend = value;
    else if (name == "_DstBlend")
        surface.targetBlend = value;
    else if (name == "_ZWrite")
        surface.writesDepth = value != 0;
    else if (name == "_ZTest")
        surface.testsDepth = value != 0;
    else
        Set(ints, name, value);
}

void Material::SetTexture(std::string_view name, Texture* value)
{
    if (name == "_MainTex")
        surface.texture = value;
    else
        Set(textures, name, Ref<Texture>(value));
}

void Material::SetKeyword(std::string_view keyword, bool on)
{
    // Erasing first keeps a keyword from being listed twice when it is switched on again.
    std::erase(keywords, keyword);
    if (on)
        keywords.emplace_back(keyword);
    // The surface has its own flag for this keyword, so the renderer need not search strings.
    if (keyword == "_ALPHATEST_ON")
        surface.cutout = on;
}

void Material::SetBlendMode(BlendMode mode)
{
    const bool blends = mode == BlendMode::Fade || mode == BlendMode::Transparent;
    SetInt("_SrcBlend", mode == BlendMode::Fade ? 5 : 1);
    SetInt("_DstBlend", blends ? 10 : 0);
    SetInt("_ZWrite", blends ? 0 : 1);
    SetKeyword("_ALPHATEST_ON", mode == BlendMode::Cutout);
    SetKeyword("_ALPHABLEND_ON", mode == BlendMode::Fade);
    SetKeyword("_ALPHAPREMULTIPLY_ON", mode == BlendMode::Transparent);
    // Cutout stays below 2501, while both blending modes land in the range drawn from far to near.
    SetRenderQueue(blends ? 3000 : mode == BlendMode::Cutout ? 2450 : -1);
}
