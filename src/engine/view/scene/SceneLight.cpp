/*
 * Keeps a list of the active lights in the order in which they were enabled and gives out the
 * settings of the newest.
 */
#include "engine/view/scene/SceneLight.h"

#include <algorithm>

namespace {

std::vector<SceneLight*>& ActiveLights()
{
    static std::vector<SceneLight*> lights;
    return lights;
}

}

const FieldTable& Light::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Light>("Light")
            .Add("ambient", &Light::ambient, "Light from everywhere, which the shade is left with")
            .Add("sun", &Light::sun, "Light that is added to what faces the sun")
            .Add("direction", &Light::direction, "From the ground towards the sun")
            .Add("horizon", &Light::horizon, "What far things fade into")
            .Add("fadeStart", &Light::fadeStart, "Distance from the camera at which the fading begins")
            .Add("fadeEnd", &Light::fadeEnd, "Distance at which only the horizon is left");
    return table;
}

const FieldTable& SceneLight::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SceneLight>("SceneLight")
            .Add("light", &SceneLight::light, "Sun, shade and distance of the scene");
    return table;
}

void SceneLight::OnEnable()
{
    ActiveLights().push_back(this);
}

void SceneLight::OnDisable()
{
    // Erases by identity, not from the end, so lights may go in any order. When the newest goes,
    // the one enabled before it counts again.
    std::erase(ActiveLights(), this);
}

Light SceneLight::Current()
{
    // Returns a copy, so a view keeps its light for the frame whatever happens to the component.
    return ActiveLights().empty() ? Light() : ActiveLights().back()->light;
}
