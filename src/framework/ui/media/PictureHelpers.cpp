/*
 * Two ways to feed a picture to a RawImage. TextureHelper looks up a published picture on each
 * update, while CameraBackgroundHelper owns a render texture that a camera draws into and the
 * image shows.
 */
#include "framework/ui/media/PictureHelpers.h"

#include "engine/view/art/RenderTexture.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/graphics/RawImage.h"
#include "framework/core/messages/SystemInput.h"

namespace Qel {

const FieldTable& TextureHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<TextureHelper>("TextureHelper")
                                        .Base<NodeHelper>()
                                        .Add("image", &TextureHelper::image, "Shows the picture");
    return table;
}

// The picture is set only when it differs from the one shown. If nothing is published under the
// key, the last one stays.
void TextureHelper::OnUpdate()
{
    const auto& published = SystemInput::Get().image;
    const auto found = published.find(key);
    if (found != published.end() && needed.Get(*this, image, "image") &&
        image->GetPicture() != found->second.Get())
        image->SetPicture(found->second.Get());
}

const FieldTable& CameraBackgroundHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CameraBackgroundHelper>("CameraBackgroundHelper")
            .Add("targetCamera", &CameraBackgroundHelper::targetCamera, "The camera")
            .Add("image", &CameraBackgroundHelper::image, "Shows its picture");
    return table;
}

void CameraBackgroundHelper::OnLateUpdate()
{
    const Vec2i size = Screen::Size();
    if (!targetCamera || size.x <= 0 || size.y <= 0 || !needed.Get(*this, image, "image"))
        return;
    // A new size needs a new texture, and replacing it drops the helper's hold on the old one. The
    // image and the camera get plain pointers, so both must be pointed at the new texture in this
    // same call.
    if (!targetTexture || targetTexture->Width() != size.x || targetTexture->Height() != size.y)
    {
        targetTexture = std::make_shared<RenderTexture>(size.x, size.y);
        image->SetPicture(targetTexture.get());
    }
    targetCamera->enabled = true;
    targetCamera->target = targetTexture.get();
}

}
