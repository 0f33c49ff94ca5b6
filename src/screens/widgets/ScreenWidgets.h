#pragma once

namespace ScreenWidgets {

// Makes the widgets of this folder that pages may use known to content.
void Register();

}
