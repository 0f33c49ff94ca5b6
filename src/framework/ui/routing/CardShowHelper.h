/*
 * Joins a bound number to an animation: the same node receives the value and listens to the flight
 * that the value starts.
 */
#pragma once

#include "framework/core/interfaces/Effects.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/motion/AnimationHelper.h"

namespace Qel {

class MultipleAnimationHelper;

// Flies a card from the pointer to an object whenever its number grows.
class CardShowHelper : public NodeHelper, public AnimationHelper::Notice
{
public:
    static const FieldTable& Fields();

    void Show();

    using Component::OnStart;
    void OnStart(const std::string& /*key*/) override { Object().SetActive(true); }
    void OnEnd(const std::string& /*key*/) override;

protected:
    BindDataType bindDataType() const override { return BindDataType::Float; }
    void BindFloat(float value) override;

private:
    Ref<SceneObject> end;
    Ref<MultipleAnimationHelper> anim;
    Ref<BaseEffect> endEffect;

    // The highest value so far, so it never goes down: after 5 and then 2, only a number above 5
    // flies again. Starting at 0, it keeps a first value of 0 from showing anything.
    float lastTime = 0;
    NeededSettings needed;
};

}
