#pragma once

#include "engine/base/json/Json.h"

// What every page of the start says of the game itself.
namespace Brand {

// The members "title", "version", "language" and "tipInfo" of a page's state, in the current language.
void Fill(const Json& state);
void RegisterRefData(std::string_view page);

}
