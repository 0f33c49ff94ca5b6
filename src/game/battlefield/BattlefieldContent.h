#pragma once

// The component classes of the battlefield, as content knows them. Once, at the start.
namespace BattlefieldContent {

void Register();

}
