/*
 * Keeps a skin for each name asked for and has at most one of them active through SetModel.
 * GetItem makes or finds the skin, SetModel swaps it with the last one, and PlayAnim starts a
 * motion on it.
 */
#include "framework/ui/media/ShowModel.h"

#include "engine/view/motion/MotionPlayer.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/ui/NeededSettings.h"

const FieldTable& ShowModel::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ShowModel>("ShowModel")
            .Add("camera", &ShowModel::camera, "The object of the camera that looks at the stage");
    return table;
}

void ShowModel::Switch(bool on)
{
    Qel::SetActive(camera, on);
    Object().SetActive(on);
}

// A result of none is stored too, so a name without a skin is not asked of the pool again.
SceneObject* ShowModel::GetItem(std::string_view modelName)
{
    auto found = modelMap.find(modelName);
    if (found == modelMap.end())
        found =
            modelMap.emplace(modelName, Qel::ObjectService::single()->MakeSkin(modelName, &Object())).first;
    return found->second.Get();
}

void ShowModel::SetModel(std::string_view modelName, std::string_view anim)
{
    if (modelName.empty())
        return;
    // Each refresh of a page names the model again, which must not restart it.
    if (SceneObject* model = GetItem(modelName); model != last.Get())
    {
        // The old model goes off before last is overwritten, as nothing else records which one is
        // showing. If the new name has no skin, the stage is left empty.
        Qel::SetActive(last, false);
        last = model;
        Qel::SetActive(last, true);
    }
    // A given motion is played even if the model did not change.
    if (last && !anim.empty())
        PlayAnim(*last, anim);
}

void ShowModel::PlayAnim(SceneObject& model, std::string_view anim)
{
    if (MotionPlayer* player = model.Find<MotionPlayer>())
        player->Play(anim);
}
