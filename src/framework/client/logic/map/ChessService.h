#pragma once

#include "framework/client/logic/map/ChessNotices.h"

#include <functional>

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
const std::string& MapId();
// Milliseconds for which the server has owed the word that it has switched map or level; 0 when it owes none.
int64_t OwedFor();

// The callback hears of the connection, and again of each reconnect.
void Join(const std::string& mapNoId, Vec2i block, ChessDataListener* cListener,
          std::function<void(bool)> callback);
// Sends the joined map and the level. Does nothing while the center server is not connected.
void Switch(ChessStatusListener* cListener);
// A new level forgets the registered blocks.
void Level(uint8_t level);
void Leave();

// Blocks, by their centres. While a token is pending they are remembered, and sent once it is accepted.
void Register(Vec2i position);
void UnRegister(Vec2i position);
// Sends all registered centres again.
void RegisterInit();

}
