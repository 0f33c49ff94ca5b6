/*
 * Plays an icon animation over a point of the world or over an element, then an end effect. Show
 * aims the animation and starts it, and its notices come back through OnStart and OnEnd. While
 * anim is set, each update projects the target onto the screen again, and OnEnd stops this and
 * schedules Recovery, which switches the object off.
 */
#include "game/battlefield/aiming/SkillShow.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/renderers/SpriteRenderer.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/graphics/Image.h"
#include "framework/ui/motion/AnimationManagerHelper.h"
#include "game/battlefield/aiming/DragSelect.h"
#include "game/skills/effects/DefaultEffect.h"

namespace Qel {

const FieldTable& SkillShow::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SkillShow>("SkillShow")
            .Add("camera", &SkillShow::camera, "Of the world; the main camera if none is named")
            .Add("positionAnim", &SkillShow::positionAnim, "Places it on the screen; its end is the pop-up's")
            .Add("animManager", &SkillShow::animManager, "The whole animation, positionAnim included")
            .Add("endEffect", &SkillShow::endEffect, "Shown at the end")
            .Add("image", &SkillShow::image, "The icon: an Image or a SpriteRenderer");
    return table;
}

void SkillShow::Show(Vec3f p)
{
    // A Recovery still due from an earlier show would switch the object off in the middle of this
    // one.
    CancelCalls("Recovery");
    element = nullptr;
    position = p;
    // Start and end coincide here; later updates move only the end.
    positionAnim->start = positionAnim->end = ScreenPoint();
    positionAnim->SetNotice(this);
    anim = true;
    animManager->Forward();
}

void SkillShow::Show(Element& e)
{
    // The other overload clears element, so the element must be set after this call.
    Show(e.GetPosition());
    element = &e;
}

void SkillShow::SetSprite(Sprite* sprite) const
{
    // The icon may be of either kind, so both are looked for and whichever is found gets the
    // sprite.
    if (auto* picture = image->Find<Image>())
        picture->SetSprite(sprite);
    if (auto* renderer = image->Find<SpriteRenderer>())
        renderer->sprite = sprite;
}

void SkillShow::SetDirect(const MapData::Strategy::Direct& direct) const
{
    SetSprite(DragSelect::IconOf(direct));
}

void SkillShow::OnStart(const std::string& /*key*/)
{
    image->SetActive(true);
    Object().SetActive(true);
}

void SkillShow::OnEnd(const std::string& /*key*/)
{
    endEffect->Show();
    image->SetActive(false);
    anim = false;
    CallLater("Recovery", 1, [this] { Recovery(); });
}

void SkillShow::Recovery()
{
    Object().SetActive(false);
}

void SkillShow::OnUpdate()
{
    if (!anim)
        return;
    if (element)
        position = element->GetPosition();
    positionAnim->end = ScreenPoint();
}

Vec3f SkillShow::ScreenPoint() const
{
    const Camera* eye = camera ? camera.Get() : Camera::Main();
    const Vec3f point = eye ? eye->WorldToScreen(position) : Vec3f();
    return {point.x, point.y, 0};
}

}
