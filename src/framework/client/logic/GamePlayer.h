#pragma once

#include "engine/base/json/Json.h"
#include "engine/run/Task.h"

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>

namespace Qel::Corvane::Logic {

// One player as every channel sees it. Any thread, but for what is in the profile.
class GamePlayer : public std::enable_shared_from_this<GamePlayer>
{
public:
    GamePlayer(bool isLocal, std::string userId) : IsLocal(isLocal), userId(std::move(userId)) {}

    const bool IsLocal;
    // Set while the player is in a room.
    std::atomic<bool> IsInactive = false;

    std::string UserId() const;
    void SetUserId(std::string value);
    // The profile; missing until it is loaded.
    Json Instance() const;

    // Asks the game for the profile, which answers with Inited. The callback runs each time that happens.
    void Init(std::function<void()> callback = {});
    void Inited(Json instance);
    // Asks anew, since he may have changed his name. Done once the profile is there, or the game has given up
    // waiting for it.
    Task<> Load();

    std::string ToString() const;
    friend bool operator==(const GamePlayer& a, const GamePlayer& b) { return a.UserId() == b.UserId(); }
    friend bool operator==(const GamePlayer& a, std::string_view userId) { return a.UserId() == userId; }

private:
    mutable std::mutex mutex;
    std::string userId;
    Json instance;
    std::function<void()> callback;
};

using PlayerPtr = std::shared_ptr<GamePlayer>;

}
