/*
 * Has a camera draw the fog into a texture and hands that texture out, blurred if wanted.
 * OnLateUpdate creates the textures, keeps their size in step with the picture and ties the camera
 * to them; texture then returns the result. Open and Close only change settings, and a new ratio
 * takes effect at the next late update.
 */
#include "game/battlefield/camera/FogOfWarModel.h"

#include "engine/base/maths/Rounding.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/Painter.h"
#include "engine/view/window/Screen.h"

#include <algorithm>

const FieldTable& FogOfWarModel::Fields()
{
    static const FieldTable table =
        FieldTable::Of<FogOfWarModel>("FogOfWarModel")
            .Add("targetCamera", &FogOfWarModel::targetCamera, "Draws the fog scene into the texture")
            .Add("ratio", &FogOfWarModel::ratio, "The texture's size as a part of the picture's")
            .Add("size", &FogOfWarModel::size, "How many pixels the blur reaches")
            .Add("blur", &FogOfWarModel::blur, "Whether the texture is blurred")
            .Add("blurMaterial", &FogOfWarModel::blurMaterial, "A material with the pass Blur");
    return table;
}

void FogOfWarModel::Open()
{
    blur = true;
    ratio = 0.5f;
}

void FogOfWarModel::Close()
{
    blur = false;
    ratio = 1;
}

Texture* FogOfWarModel::texture()
{
    // Without blur or its material the plain drawing is returned, which is null until a late
    // update has created it.
    if (!blur || !renderTexture || !blurMaterial)
        return renderTexture.get();
    blurMaterial->SetFloat("_Size", size);
    Painter::Current().Copy(*renderTexture, *targetTexture, blurMaterial.Get());
    return targetTexture.get();
}

Vec2i FogOfWarModel::WantedSize() const
{
    const Camera* fogCamera = Object().Find<Camera>();
    const Vec2i pixels = fogCamera ? fogCamera->PixelSize() : Screen::Size();
    // At a ratio of 0.5, 1281 by 721 pixels give 640 by 360. The lower bound of 1 keeps a tiny
    // picture from asking for an empty texture.
    return {std::max(1, TruncToInt32(ratio * float(pixels.x))),
            std::max(1, TruncToInt32(ratio * float(pixels.y)))};
}

void FogOfWarModel::CreateTexture()
{
    const Vec2i wanted = WantedSize();
    renderTexture = std::make_unique<RenderTexture>(wanted.x, wanted.y, 16);
    targetTexture = std::make_unique<RenderTexture>(wanted.x, wanted.y, 0);
}

void FogOfWarModel::DestroyTexture()
{
    renderTexture.reset();
    targetTexture.reset();
}

void FogOfWarModel::OnLateUpdate()
{
    if (!targetCamera)
        return;
    targetCamera->enabled = true;
    if (!renderTexture || Vec2i{renderTexture->Width(), renderTexture->Height()} != WantedSize())
        CreateTexture();
    // Set every time, since CreateTexture may just have replaced the texture the camera was
    // drawing into.
    targetCamera->target = renderTexture.get();
}

void FogOfWarModel::OnDisable()
{
    if (!targetCamera)
        return;
    // A target that something else has given the camera is left in place.
    if (targetCamera->target.Get() == renderTexture.get())
        targetCamera->target = nullptr;
    targetCamera->enabled = false;
}
