#pragma once

#include "engine/tree/assets/Bundle.h"
#include "engine/tree/assets/Loading.h"

#include <memory>
#include <string>
#include <string_view>

// The open scene and the one that shall replace it. The change comes at the end of a frame: old components
// are destroyed, except on kept objects, then the new ones are created. When the new scene can't be read, the
// loading tells it and the old one stays.
namespace Scenes {

// One at a time: a second request fails at once.
std::shared_ptr<const Loading> Load(std::string_view packagedName);
// The bundle's first scene.
std::shared_ptr<const Loading> Load(const std::shared_ptr<Bundle>& bundle);

// Name of the open scene; empty before the first.
const std::string& Current();

// For the frame loop.
void CarryOut();
// Reads what was asked for already now. Any thread, while no other uses content or scene objects.
void ReadAhead();
// Drops what was asked for.
void Forget();

}
