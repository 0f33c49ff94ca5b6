/*
 * Guards one player's id, profile and callback with a mutex, and turns requests for the profile
 * into events raised on ConnectManager. The answer comes back through Inited, which stores the
 * profile and runs the callback left by Init.
 */
#include "framework/client/logic/GamePlayer.h"

#include "engine/run/Tasks.h"
#include "framework/client/logic/ConnectManager.h"

namespace Qel::Corvane::Logic {

std::string GamePlayer::UserId() const
{
    std::lock_guard lock(mutex);
    return userId;
}

void GamePlayer::SetUserId(std::string value)
{
    std::lock_guard lock(mutex);
    userId = std::move(value);
}

Json GamePlayer::Instance() const
{
    std::lock_guard lock(mutex);
    return instance;
}

void GamePlayer::Init(std::function<void()> newCallback)
{
    {
        std::lock_guard lock(mutex);
        callback = std::move(newCallback);
    }
    // Raised after the lock is released, since a handler may call Inited at once, which locks the
    // same mutex.
    ConnectManager::OnPlayerInit().Raise(shared_from_this());
}

void GamePlayer::Inited(Json newInstance)
{
    std::function<void()> told;
    {
        std::lock_guard lock(mutex);
        instance = std::move(newInstance);
        // Copied, not moved, so that it also serves later answers; called unlocked, so it may read
        // the profile.
        told = callback;
    }
    if (told)
        told();
}

Task<> GamePlayer::Load()
{
    const auto loading = ConnectManager::OnPlayerInitTask().Raise(shared_from_this());
    return loading ? *loading : Tasks::Done();
}

std::string GamePlayer::ToString() const
{
    return "'" + UserId() + "'" + (IsInactive ? " (inactive)" : " ");
}

}
