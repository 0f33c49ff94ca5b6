#pragma once

// Ends the state that lives outside the scene tree: see SceneService and ProcessWide. Each call runs once,
// the newest first, after the objects of the scene are gone.
namespace Endings {

void AtSceneEnd(void (*end)());
// In Frame::Finish, after the last scene and the workers. Any thread may add one.
void AtFinish(void (*end)());

// For the frame loop.
void EndScene();
void Finish();

}
