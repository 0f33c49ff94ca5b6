#pragma once

class BehaviourGraph;
class CoreGameSpace;

// Starts the space, which must be a GameSpace, and builds the challenge map that the profile has selected.
// When the land stands, two frames later, the match and its computer players begin, and then the UI space is
// told Connect. If the map has no row or no terrain, this logs why, and the UI space is told MapLost.
void StartMatch(CoreGameSpace& space, BehaviourGraph& board);
