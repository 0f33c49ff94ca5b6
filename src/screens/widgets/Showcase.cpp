/*
 * Puts pooled models on stands and moves a camera or a marker to suit. ShowcaseSkin does the
 * exchange of models, and the other stands pass names on to it: ShowCharacter to four at once,
 * Showcase on events of its page. ShowUnit switches its stand and the camera's place together.
 * ShowView works alone and scales itself to a number of cells.
 */
#include "screens/widgets/Showcase.h"

#include "engine/view/scene/Camera.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/ui/BasePage.h"
#include "framework/ui/motion/AnimationManagerHelper.h"
#include "game/rules/battle/Global.h"

const FieldTable& ShowcaseSkin::Fields()
{
    static const FieldTable table = FieldTable::Of<ShowcaseSkin>("ShowcaseSkin")
                                        .Add("anim", &ShowcaseSkin::anim, "Played when the model changes");
    return table;
}

void ShowcaseSkin::Set(std::string_view name)
{
    const auto pool = Qel::ObjectService::single();
    // The old model goes back to the pool before the new one is made, even if the name is the
    // same.
    if (skin)
    {
        skin->SetActive(false);
        pool->DestroyObj(skin.Get());
    }
    // A failed request also overwrites skin, so the model just given back is not held any longer
    // and cannot be given back twice. The tweens are then left out.
    skin = pool->MakeSkin(Format("HighUnit/{0}", name), &Object());
    if (!skin)
        return;
    skin->SetActive(true);
    Change();
}

void ShowcaseSkin::Change()
{
    if (anim)
        anim->Play();
}

const FieldTable& ShowCharacter::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ShowCharacter>("ShowCharacter")
            .Add("center", &ShowCharacter::center, "The stand in the middle, with the small model")
            .Add("small", &ShowCharacter::small, "The stand of the small model")
            .Add("middle", &ShowCharacter::middle, "That of the middle one")
            .Add("large", &ShowCharacter::large, "That of the large one");
    return table;
}

// The size is part of the model's name: "knight" asks for "knight-small", "knight-middle" and
// "knight-large". The four stands are used unchecked, so they must be set.
void ShowCharacter::Set(std::string_view name)
{
    center->Set(Format("{0}-small", name));
    small->Set(Format("{0}-small", name));
    middle->Set(Format("{0}-middle", name));
    large->Set(Format("{0}-large", name));
}

const FieldTable& ShowUnit::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ShowUnit>("ShowUnit")
            .Add("Camera", &ShowUnit::Camera, "The camera that is moved")
            .Add("skin", &ShowUnit::skin, "The stand")
            .Add("mainCameraObj", &ShowUnit::mainCameraObj, "Where the camera is while the stand is hidden")
            .Add("unitCameraObj", &ShowUnit::unitCameraObj, "Where it is while the stand is shown");
    return table;
}

void ShowUnit::Switch(bool isShown, const SceneObject& viewPoint)
{
    Object().SetActive(isShown);
    // The pose is copied once per switch; the camera does not follow the view point if that moves
    // later.
    Camera->Object().SetPosition(viewPoint.Position());
    Camera->Object().SetRotation(viewPoint.Rotation());
}

const ShowcaseEvent& ShowcaseEvent::Ids()
{
    static const ShowcaseEvent ids;
    return ids;
}

const FieldTable& Showcase::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Showcase>("Showcase").Add("skin", &Showcase::skin, "The stand");
    return table;
}

void Showcase::Init(Qel::BasePage& page)
{
    const ShowcaseEvent& ids = ShowcaseEvent::Ids();
    // The handlers last until the component is destroyed, not until it is disabled, so that Open
    // still reaches a stand that Close has switched off.
    page.On(ids.Open, UntilDestroyed([this] { Open(); }));
    page.On(ids.Close, UntilDestroyed([this] { Close(); }));
    page.On(ids.ChangeSkin, UntilDestroyed([this](const std::string& name) { skin->Set(name); }));
}

void Showcase::Open()
{
    Object().SetActive(true);
}

void Showcase::Close()
{
    Object().SetActive(false);
}

void Showcase::SetIdentity(int32_t bits)
{
    // The type that GetIdentity returns picks the overload of Set: an Identity leaves the stand
    // unchanged, a name changes the model.
    skin->Set(Global::GetIdentity(bits));
}

const FieldTable& ShowView::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ShowView>("ShowView").Add("radius", &ShowView::radius, "The size of one cell");
    return table;
}

void ShowView::SetSize(int32_t cells)
{
    // One cell in the middle and cells - 1 on either side: with radius 1, a size of 1 gives 1, 2
    // gives 3 and 3 gives 5. The size should be at least 1, since 0 would give a negative scale.
    const float across = radius * (2 * float(cells) - 1);
    Object().SetLocalScale({across, 1, across});
}
