#pragma once

// The component classes of game objects, as content knows them. Once, at the start.
namespace Qel::ObjectsContent {

void Register();

}
