#pragma once

namespace Qel::ClientContent {

// The components of this room that content may name.
void Register();

}
