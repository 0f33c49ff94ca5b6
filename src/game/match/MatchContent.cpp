/*
 * Adds the three component types of a match to the engine's class registry.
 */
#include "game/match/MatchContent.h"

#include "engine/tree/Classes.h"
#include "game/match/GameSpace.h"
#include "game/match/graph/BehaviourGraph.h"

void MatchContent::Register()
{
    Classes::AddComponent<GameSpace>();
    Classes::AddComponent<PlayGameSpace>();
    Classes::AddComponent<BehaviourGraph>();
}
