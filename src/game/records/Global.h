#pragma once

// What the game does at the steps of the program's start, and at each change of scene.
namespace game::Global {

// Makes it known as "game.Global".
void Register();

}
