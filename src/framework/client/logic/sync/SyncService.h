#pragma once

#include "framework/client/logic/GamePlayerFactory.h"
#include "framework/client/logic/RoomListeners.h"
#include "framework/client/logic/sync/NetworkEsse.h"

class EntityWorld;

namespace Qel::Corvane::Network {
class Lumbrel;
class NetworkListener;
}

// Service 2 of the center server: the networked objects of the area that this client is in. Offline it works
// the same way without a server. Main thread.
namespace Qel::Corvane::Logic::SyncService {

void Register(Network::Lumbrel& center, uint8_t no);
// The connection events of the service.
Network::NetworkListener& Listener();
void RefreshToken(std::string token);

// Starts the ticks and calls back once. The factory must live until the next join. `o` false joins offline.
void Join(PlayerFactory& factory, bool o, std::function<void(bool)> action);
// Binds the listener, also as broadcast and time listener if it is one. Null binds nothing.
void StartInit(SyncListener* syncListener);
// Switching and leaving destroy this client's own objects, and drop the others without notice.
void SwitchArea(const std::string& areaId, SyncMode syncMode, int32_t vision = 0);
void SwitchArea(std::span<const uint8_t> areaConfig);
// With force the center server's service is left as well.
void Leave(bool force);

// Where the objects' entities live; the default world unless another is set. None at shut-down.
void SetEntityManager(EntityWorld* world);
EntityWorld* EntityManager();
// Milliseconds that an own call takes to come back.
int32_t DelayTime();

// None for an unknown id, scene object or player.
EssePtr Get(uint32_t hash);
EssePtr Find(const SceneObject* sceneObject);
PlayerPtr GetPlayer(const std::string& userId);

// The sync listener's OnInstance makes the game's side at once. The object gets its id when the server has
// answered; offline, before the call returns.
void Instance(int32_t index, uint8_t relation, Vec3f position, NetworkEsse* master = nullptr);
void InstanceSelf(int32_t index, uint8_t relation, Vec3f position);
void Instance(int32_t index, uint8_t relation, Vec3f position, bool isOwner, NetworkEsse* master);
void Destroy(NetworkEsse& esse);
// Names the object that stands for this client.
void Bind(NetworkEsse& esse);

void Broadcast(Vec3f position, uint8_t code, ValueArray data);
void TimeProcess(Vec3f position, int32_t startTime, int32_t endTime, ValueArray payload);
void TimeMove(Vec3f position, int32_t startTime, int32_t endTime, ValueArray payload,
              std::span<const Vec3f> positions);

// The packed corner of the object's block; nil until the server has announced the size of the blocks.
Value BlockPosition(const NetworkEsse& esse);

}
