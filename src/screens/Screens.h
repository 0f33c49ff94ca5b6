#pragma once

// The pages of the game.
namespace Screens {

// Makes each known under its scene's name, "game.Page.LoginPage" for the scene "Login", with the function
// "RegisterRefData" that lists the keys its scene file may use.
void Register();

}
