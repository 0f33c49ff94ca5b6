#pragma once

class Camera;
class Painter;

// The scene's part of a frame.
namespace SceneDrawing {

// All cameras that are on, in their order.
void Draw(Painter& painter);
// One camera on demand, also when it is off: for pictures in textures.
void Draw(Painter& painter, Camera& camera);

}
