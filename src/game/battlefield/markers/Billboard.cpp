/*
 * Copies the main camera's rotation and rescales with the distance, on enabling and in each late
 * update.
 */
#include "game/battlefield/markers/Billboard.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/scene/Camera.h"

#include <cmath>

const FieldTable& Billboard::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Billboard>("Billboard")
            .Add("screenHeight", &Billboard::screenHeight, "So many of its units fill the screen's height");
    return table;
}

void Billboard::Face()
{
    const Camera* camera = Camera::Main();
    if (!camera || screenHeight <= 0)
        return;
    const float depth = camera->WorldToScreen(Object().Position()).z;
    // The view's height at that depth over screenHeight: depth 10 and 90 degrees give 20 / 720.
    const float scale = 2 * depth * std::tan(camera->fieldOfView / 2 * degreesToRadians) / screenHeight;
    Object().SetRotation(camera->Object().Rotation());
    Object().SetLocalScale({scale, scale, scale});
}
