#pragma once

#include "framework/core/interfaces/Effects.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/motion/AnimationHelper.h"

#include <deque>

class Camera;

namespace Qel {

class AnimationManagerHelper;
class ChangeItemHelper;
class SimpleAnimationHelper;

// Plays each record of its array once: it empties the page's array, and reports End.
class ChangeManageHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void Recovery(ChangeItemHelper* played);
    // How far below the first value this one has to stand, so that it covers none that still shows.
    float TakeLine(ChangeItemHelper& shown);

protected:
    BindDataType bindDataType() const override { return BindDataType::List; }
    void BindList(const Json& array) override;

private:
    ChangeItemHelper* TakeItem();

    Ref<SceneObject> item;
    float lineHeight = 0;

    std::deque<Ref<ChangeItemHelper>> tmp;
    std::vector<Ref<ChangeItemHelper>> lines;
    NeededSettings needed;
};

// Shows one record. The ChangeShowHelper inside it gives it back.
class ChangeItemHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void SetParent(ChangeManageHelper* manager) { parent = manager; }
    void Show();
    float TakeLine() { return parent ? parent->TakeLine(*this) : 0; }
    void OnRecovery();

private:
    Ref<AnimationManagerHelper> anim;
    Ref<ChangeManageHelper> parent;
};

// Flies an image from the map cell that its text names to an object, then shows the value there.
class ChangeShowHelper : public NodeHelper, public AnimationHelper::Notice
{
public:
    static const FieldTable& Fields();

    using Component::OnStart;
    void OnStart(const std::string& /*key*/) override;
    void OnEnd(const std::string& /*key*/) override;

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view text) override;

private:
    enum class Status
    {
        None,
        Image,
        Value,
        End
    };

    void Finish();

    Ref<Camera> camera;
    Ref<SceneObject> end;
    Ref<SceneObject> body;
    Ref<SimpleAnimationHelper> anim;
    Ref<BaseEffect> endEffect;
    Ref<ChangeItemHelper> helper;
    Ref<SceneObject> image;
    Ref<AnimationHelper> value;

    Status status = Status::None;
    NeededSettings needed;
};

}
