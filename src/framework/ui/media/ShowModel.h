#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"

#include <map>
#include <string>

// A stage that shows one skin at a time, by name, and keeps those it has shown.
class ShowModel : public Component
{
public:
    static const FieldTable& Fields();

    // The stage and its camera.
    void Show() { Switch(true); }
    void Hide() { Switch(false); }
    // An empty name does nothing.
    void SetModel(std::string_view modelName, std::string_view anim = {});
    // None if there is no such skin.
    SceneObject* GetItem(std::string_view modelName);
    static void PlayAnim(SceneObject& model, std::string_view anim);

private:
    void Switch(bool on);

    Ref<SceneObject> camera;

    Ref<SceneObject> last;
    std::map<std::string, Ref<SceneObject>, std::less<>> modelMap;
};
