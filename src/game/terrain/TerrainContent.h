#pragma once

// The component classes of the land, as content knows them. Once, at the start.
namespace TerrainContent {

void Register();

}
