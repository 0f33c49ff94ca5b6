#pragma once

#include "engine/run/Task.h"

#include <string>

// Short examples of how the map data engine is used. The game calls none of them.
namespace Qel::MapData::Demo {

// Prints the packed form of a reference, a comparison of kinds and an angle on the hex grid.
void Print();

// Builds a template of one node, starts the task worker, connects the map server, applies for an account on
// that map and sends sample batches and schedules. The player must be signed in. It ends once all is sent,
// and fails when the server refuses a step.
Task<> Run(std::string mapNoId);

}
