#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"
#include "framework/core/messages/SystemValue.h"

class Camera;
enum class Identity;

namespace Qel {
class AnimationManagerHelper;
class BasePage;
}

// A stand that holds one of the models in "Skins/HighUnit".
class ShowcaseSkin final : public Component
{
public:
    static const FieldTable& Fields();

    // An unknown name leaves the stand empty.
    void Set(std::string_view name);
    // The models look the same for every side.
    void Set(Identity) {}
    // Plays the stand's tweens.
    void Change();

private:
    Ref<Qel::AnimationManagerHelper> anim;
    Ref<SceneObject> skin;
};

// Four stands with the sizes of one character.
class ShowCharacter final : public Component
{
public:
    static const FieldTable& Fields();

    void Set(std::string_view name);

private:
    Ref<ShowcaseSkin> center;
    Ref<ShowcaseSkin> small;
    Ref<ShowcaseSkin> middle;
    Ref<ShowcaseSkin> large;
};

// A stand with its own view point, to which the camera goes while it is shown.
class ShowUnit final : public Component
{
public:
    static const FieldTable& Fields();

    void Set(std::string_view name) { skin->Set(name); }
    void Show() { Switch(true, *unitCameraObj); }
    void Hide() { Switch(false, *mainCameraObj); }

private:
    void Switch(bool isShown, const SceneObject& viewPoint);

    Ref<::Camera> Camera;
    Ref<ShowcaseSkin> skin;
    Ref<SceneObject> mainCameraObj;
    Ref<SceneObject> unitCameraObj;
};

// Behind each id stands what it carries.
struct ShowcaseEvent
{
    static const ShowcaseEvent& Ids();

    Qel::NewId Open;       // none
    Qel::NewId Close;      // none
    Qel::NewId ChangeSkin; // string: name of a model
};

// A stand that follows the ShowcaseEvents of a page.
class Showcase final : public Component
{
public:
    static const FieldTable& Fields();

    void Init(Qel::BasePage& page);
    void Open();
    void Close();
    void SetIdentity(int32_t bits);

private:
    Ref<ShowcaseSkin> skin;
};

// A flat marker that covers the cells around its own.
class ShowView final : public Component
{
public:
    static const FieldTable& Fields();

    // 1 is its own cell alone.
    void SetSize(int32_t cells);

private:
    float radius = 1;
};
