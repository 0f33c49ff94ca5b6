#pragma once

#include "engine/base/json/Json.h"

// The keys of the hub's state and events, without those of its components.
namespace MainPageKeys {

Json InitState();
void RegisterRefData();

}
