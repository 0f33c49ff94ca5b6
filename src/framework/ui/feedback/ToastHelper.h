#pragma once

#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/motion/AnimationHelper.h"

namespace Qel {

class AnimationManagerHelper;

// One notice of a ToastHelper. It is on screen while its tween runs.
class ToastItemHelper : public NodeHelper, public AnimationHelper::Notice
{
public:
    static const FieldTable& Fields();

    // Plays after its delay.
    void Show();
    void Play();
    // Takes it off the screen early.
    void Dismiss();
    // It waits to be shown, or is shown.
    bool IsBusy() const { return busy; }

    std::string kind;

    using Component::OnStart;
    void OnStart(const std::string& /*key*/) override { Object().SetActive(true); }
    void OnEnd(const std::string& /*key*/) override { Dismiss(); }

private:
    float time = 0;
    Ref<AnimationHelper> anim;
    Ref<AnimationManagerHelper> group;

    bool busy = false;
    NeededSettings needed;
};

// Shows a notice whenever its number grows; pages write the time there. The notice is bound once, with the
// data that the holder received. It takes the place of one of its kind that still shows, so that a quick hand
// does not fill the screen with them.
class ToastHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    // A free notice, or a new one.
    ToastItemHelper* GetItem(const std::string& kind = "");

protected:
    BindDataType bindDataType() const override { return BindDataType::Float; }
    void BindFloat(float value) override;

private:
    Ref<SceneObject> item;
    int32_t max = 0;
    SelectKey kindKey;

    float lastTime = 0;
    std::vector<Ref<ToastItemHelper>> notices; // the one used last is the last
    NeededSettings needed;
};

}
