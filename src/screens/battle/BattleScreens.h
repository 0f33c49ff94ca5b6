#pragma once

namespace BattleScreens {

// The spaces, pages and widgets of the battle scenes.
void Register();

}
