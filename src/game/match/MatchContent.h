#pragma once

namespace MatchContent {

// The components of this room that scenes and templates may name.
void Register();

}
