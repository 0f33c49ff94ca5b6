#pragma once

namespace HubContent {

// The components that the hub's scene names.
void Register();

}
