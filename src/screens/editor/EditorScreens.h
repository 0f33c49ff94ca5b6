#pragma once

namespace EditorScreens {

// The classes of the scene "Editor", and its commands as methods by name.
void Register();

}
