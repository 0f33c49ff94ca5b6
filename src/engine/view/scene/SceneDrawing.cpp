/*
 * Draws the scene once for each camera: a shared SceneView is begun with the lens, filled by the
 * renderers, finished and given to the painter.
 */
#include "engine/view/scene/SceneDrawing.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/Painter.h"
#include "engine/view/effects/DebugLines.h"
#include "engine/view/renderers/Renderer.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/scene/SceneView.h"

namespace SceneDrawing {

void Draw(Painter& painter)
{
    for (Camera* camera : Camera::All())
        Draw(painter, *camera);
}

void Draw(Painter& painter, Camera& camera)
{
    static SceneView view; // keeps its memory from frame to frame
    view.Begin(camera.GetLens());
    // Begin() leaves these four as the last camera set them, so each must be set anew.
    view.backdrop = camera.backdrop;
    view.sky = camera.sky;
    view.light = SceneLight::Current();
    view.target = camera.target.Get();
    // The default mask has all bits but 5, so it hides layer 5.
    for (Renderer* renderer : Renderer::All())
        if (uint32_t(camera.layers) >> (renderer->Object().Layer() & 31) & 1)
            renderer->Show(view);
    DebugLines::Show(view);
    view.Finish();
    painter.Draw(view);
}

}
