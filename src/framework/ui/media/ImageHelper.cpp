/*
 * Builds a resource path from a name and shows the loaded icon on an Image, or on a RawImage if
 * raw is set. SetData first settles the enabled look, then lets the base class bind, and last may
 * use the node's key as the name. BindText turns a name into a path and Refresh loads it, while
 * ShowLook applies the colours and sprites of the two states.
 */
#include "framework/ui/media/ImageHelper.h"

#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/RawImage.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/core/texts/Localization.h"
#include "framework/shell/content/Resource.h"

namespace Qel {

const FieldTable& ImageHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ImageHelper>("ImageHelper")
            .Base<NodeHelper>()
            .Add("type", &ImageHelper::type, "The folder of the icons below Icons; empty for Icons itself")
            .Add("category", &ImageHelper::category, "Key of a stored value that names one more folder")
            .Add("raw", &ImageHelper::raw, "The target is a RawImage, and the icon a texture")
            .Add("local", &ImageHelper::local, "The text is the key of a local text")
            .Add("online", &ImageHelper::online, "The text is the key of an online text")
            .Add("bindKey", &ImageHelper::bindKey, "The node's key names the icon")
            .Add("disabledKey", &ImageHelper::disabledKey, "Path of whether it is disabled")
            .Add("invert", &ImageHelper::invert, "It is disabled while that is false")
            .Add("disableColor", &ImageHelper::disableColor, "Colour while it is disabled")
            .Add("originColor", &ImageHelper::originColor, "Colour while it is enabled")
            .Add("disableSprite", &ImageHelper::disableSprite, "Sprite while it is disabled")
            .Add("originSprite", &ImageHelper::originSprite, "Sprite while it is enabled");
    return table;
}

void ImageHelper::SetData(const Json& object)
{
    // Comparing with invert yields the enabled state: without invert, a true value gives false and
    // so the disabled look; with invert, true gives the enabled one.
    if (!disabledKey.IsEmpty())
        BindBool(disabledKey.Get(DataFor(object)).ToBool() == invert);
    NodeHelper::SetData(object);
    if (bindKey)
        BindText(key);
}

void ImageHelper::BindText(std::string_view text)
{
    if (text.empty())
        return;
    // With type "Items", a stored category value "red" and the text "sword", the path is
    // "Icons/Items/red/sword". If both online and local are set, online wins.
    std::string wanted = type.empty() ? "Icons/" : "Icons/" + type + "/";
    if (!category.empty())
        wanted += CacheTools::GetVal(category, "") + "/";
    if (online)
        wanted += Localization::Instance().GetOnlineValue(text);
    else if (local)
        wanted += Localization::Instance().GetLocalValue(text);
    else
        wanted += text;
    // An unchanged path neither loads again nor touches the object's active state.
    if (wanted == path)
        return;
    path = std::move(wanted);
    Refresh();
    Object().SetActive(true);
}

// If the asset does not load, the old picture stays. The path is kept all the same, so BindText
// does not try that name again until another has come between; calling this does.
void ImageHelper::Refresh()
{
    if (raw)
    {
        if (Texture* texture = Resource::LoadAsset<Texture>(path))
            rawImage.Get(*this).SetPicture(texture);
    }
    else if (Sprite* sprite = Resource::LoadAsset<Sprite>(path))
        image.Get(*this).SetSprite(sprite);
}

void ImageHelper::BindFloat(float value)
{
    image.Get(*this).SetFill(value);
}

void ImageHelper::ShowLook(Color color, const Ref<Sprite>& sprite)
{
    // A RawImage takes only the colour, since the state sprites are meant for an Image. Without a
    // state sprite, an Image keeps the icon it has.
    if (raw)
        return rawImage.Get(*this).SetColor(color);
    image.Get(*this).SetColor(color);
    if (sprite)
        image.Get(*this).SetSprite(sprite.Get());
}

}
