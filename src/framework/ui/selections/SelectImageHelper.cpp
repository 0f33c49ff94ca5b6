/*
 * Changes the picture of the graphic beside it by a text key, or its colour for a bool. The raw
 * flag decides which field of an entry counts and which type the graphic must have: texture with
 * RawImage, or image with Image.
 */
#include "framework/ui/selections/SelectImageHelper.h"

#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/RawImage.h"

#include <algorithm>

namespace Qel {

const FieldTable& SelectImageHelper::SelectImageItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SelectImageItem>("SelectImageItem")
            .Add("key", &SelectImageItem::key, "The text that chooses it")
            .Add("image", &SelectImageItem::image, "The sprite of an Image")
            .Add("texture", &SelectImageItem::texture, "The texture of a RawImage");
    return table;
}

const FieldTable& SelectImageHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SelectImageHelper>("SelectImageHelper")
            .Base<NodeHelper>()
            .Add("disableColor", &SelectImageHelper::disableColor, "For false")
            .Add("originColor", &SelectImageHelper::originColor, "For true")
            .Add("list", &SelectImageHelper::list, "The pictures by key")
            .Add("other", &SelectImageHelper::other, "The sprite for texts that the list lacks")
            .Add("raw", &SelectImageHelper::raw, "The picture is a RawImage");
    return table;
}

void SelectImageHelper::Enabled()
{
    graphic.Get(*this).SetColor(originColor);
}

void SelectImageHelper::Disabled()
{
    graphic.Get(*this).SetColor(disableColor);
}

void SelectImageHelper::BindText(std::string_view text)
{
    const auto found = std::ranges::find(list, text, &SelectImageItem::key);
    // The fallback comes before the check for an empty text, so an empty text that the list lacks
    // gets it too. With raw set there is no fallback, and the old picture stays.
    if (found == list.end() && other && !raw)
        dynamic_cast<::Image&>(graphic.Get(*this)).SetSprite(other.Get());
    if (text.empty() || found == list.end())
        return;
    // An entry without the resource that its mode needs changes nothing. The casts are to
    // references, so a graphic of the wrong type throws std::bad_cast instead of being skipped.
    if (raw && found->texture)
        dynamic_cast<::RawImage&>(graphic.Get(*this)).SetPicture(found->texture.Get());
    else if (!raw && found->image)
        dynamic_cast<::Image&>(graphic.Get(*this)).SetSprite(found->image.Get());
}

}
