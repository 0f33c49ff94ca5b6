#pragma once

#include "framework/core/interfaces/GameObjects.h"
#include "framework/shell/pool/PoolUse.h"
#include "framework/ui/motion/SimpleAnimationHelper.h"

class Camera;
class Sprite;

namespace Qel::MapData::Strategy {
struct Direct;
}

namespace Qel {

class AnimationManagerHelper;
class DefaultEffect;

// The icon that drops onto a skill's target and ends in an effect. It stands on a canvas and keeps to its
// target while the camera moves.
class SkillShow : public Component, public AnimationHelper::Notice
{
public:
    using Component::OnStart;

    static const FieldTable& Fields();

    Ref<Camera> camera;
    Ref<SimpleAnimationHelper> positionAnim;
    Ref<AnimationManagerHelper> animManager;
    Ref<DefaultEffect> endEffect;
    Ref<SceneObject> image;

    void Show(Vec3f p);
    // If the element goes, its last point is kept.
    void Show(Element& e);
    void SetSprite(Sprite* sprite) const;
    void SetDirect(const MapData::Strategy::Direct& direct) const;
    void Recovery();

    void OnStart(const std::string& key) override;
    void OnEnd(const std::string& key) override;
    void OnUpdate() override;

private:
    Vec3f ScreenPoint() const;

    Vec3f position;
    PoolRef<Element> element;
    bool anim = false;
};

}
