#pragma once

// A stage for rooms, areas and realtime sync, which no screen of the game uses. Its scenes "Match" and "Game"
// are the JSON files here; ArenaScenario.cpp adds them to the packaged content.
void RegisterArenaClasses();
