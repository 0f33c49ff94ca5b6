#pragma once

#include "engine/base/text/EnumNames.h"
#include "framework/client/logic/RoomListeners.h"

namespace Qel::Corvane::Network {
class Namespace;
}

namespace Qel::Corvane::Logic {

enum class GameAreaStatus : uint8_t
{
    None,
    Wait,
    Ready,
    In
};
std::span<const EnumName> NamesOf(GameAreaStatus);

enum class GameAreaType : uint8_t
{
    Small,
    World
};

// Held by Ref, so it must be Referable.
class GameAreaListener : public virtual SyncListener
{
public:
    virtual void OnEnterArea(GameAreaType /*type*/, Vec3f /*position*/) {}
    virtual void OnProcessArea(const Value& /*data*/) {}
};

// An open area of a persistent world, on namespace 10. A call in the wrong status throws std::logic_error.
// Main thread.
namespace AreaConnect {

void Init(Network::Namespace& ns);
GameAreaStatus Status();
// What the server said of the area on entry.
bool NeedSync();
bool CanEdit();
bool UpdateLocation();

// The callback also hears false when the area's sync service cannot be joined.
void Connect(const std::string& versionToken, std::function<void(bool)> a);
// The listener, which may be null, hears OnEnterArea once the area is entered.
void Join(const std::string& token, GameAreaListener* listener);
// The callback gets bytes or nil. It is not called after an error.
void Load(Vec3f position, std::function<void(const Value& content)> callback);
// Does nothing without the right to edit.
void Edit(Vec3f position, std::string_view content);
// Names the player's object, whose position is reported on leaving.
void Bind(NetworkEsse& esse);
void Process(const Value& data);
// To be called at the end of the scene too, or the others go on seeing the player there.
// Where the area keeps positions and no object is bound, it only logs an error.
void Leave(std::function<void()> callback);

}

}
