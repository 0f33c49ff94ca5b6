#pragma once

#include "engine/base/json/Json.h"

#include <string>

// The scenes that the player went through, each with the parameters it was opened with. While one scene takes
// the place of another, further wishes are ignored. When it can't be opened, the old one begins anew, and
// the next try has to wait, longer each time. Main thread.
namespace Qel::History {

// From a scene that begins: hands out its parameters, missing when there are none.
Json InitScene(const std::string& scene);
const std::string& CurrentScene();
// The scene left last; empty at first.
const std::string& Prev();
// The scene that the last change could not open; empty when it succeeded.
std::string FailedScene();

void Jump(const std::string& scene, Json param = {});
void Back();
// The current scene anew, with the parameters it had.
void Replace(const Json& param = {});

}
