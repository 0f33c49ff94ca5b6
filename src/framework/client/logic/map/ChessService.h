#pragma once

#include "framework/client/logic/map/ChessNotices.h"

namespace Qel::Corvane::Network {
class Lumbrel;
class ServicePlugin;
}

// Service 3 of the center server: the subscription to the blocks of a map. Main thread. A listener must stay
// alive until another one replaces it.
namespace Qel::Corvane::Logic::ChessService {

void Register(Network::Lumbrel& center, uint8_t no);
void Plugin(Network::ServicePlugin* plugin);
void RefreshToken(std::string token);
bool IsConnect();
bool HasSession();
const std::string& MapId();
// Counts from the next session on; Join changes the map at once.
void SetMapId(std::string mapNoId);
// The server has yet to say that it has switched map or level.
bool IsSwitching();

// Each session begins with the map and the level. What the server leaves unanswered is asked for again.
void Join(const std::string& mapNoId, Vec2i block, ChessDataListener* cListener);
// Who is told of it.
void Switch(ChessStatusListener* cListener);
// A new level forgets the registered blocks.
void Level(uint8_t level);
void Leave();

// Blocks, by their centres. They belong to who follows the subscription: each time he hears of the map, none
// is registered, and he registers those that he shows.
void Register(Vec2i position);
void UnRegister(Vec2i position);
// Sends all registered centres again.
void RegisterInit();

}
