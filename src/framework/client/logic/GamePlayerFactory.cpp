/*
 * Maps user ids to shared player objects and keeps the local player apart from that map. Joining
 * makes a missing player, while leaving only changes the flag of one already known. The mutex
 * guards the map and the local pointer; the players have locks of their own.
 */
#include "framework/client/logic/GamePlayerFactory.h"

#include "engine/base/Log.h"

namespace Qel::Corvane::Logic {

PlayerPtr GamePlayerFactory::GetPlayer(const std::string& userId)
{
    std::lock_guard lock(mutex);
    if (*localPlayer == userId)
        return localPlayer;
    const auto found = mPlayers.find(userId);
    return found == mPlayers.end() ? nullptr : found->second;
}

PlayerPtr GamePlayerFactory::GetLocalPlayer() const
{
    std::lock_guard lock(mutex);
    return localPlayer;
}

void GamePlayerFactory::SetLocalPlayer(PlayerPtr player)
{
    std::lock_guard lock(mutex);
    localPlayer = std::move(player);
}

std::pair<PlayerPtr, bool> GamePlayerFactory::FindOrAdd(const std::string& userId)
{
    std::lock_guard lock(mutex);
    // An unknown id gets an empty slot, filled under the same lock, so two threads asking for one
    // id share one player.
    PlayerPtr& player = mPlayers[userId];
    const bool isNew = !player;
    if (isNew)
        player = std::make_shared<GamePlayer>(false, userId);
    return {player, isNew};
}

PlayerPtr GamePlayerFactory::OnJoin(const std::string& userId)
{
    const PlayerPtr local = GetLocalPlayer();
    // The local player is compared first, because FindOrAdd searches only the map and would make a
    // second object for him.
    const PlayerPtr player = *local == userId ? local : FindOrAdd(userId).first;
    player->IsInactive = true;
    return player;
}

PlayerPtr GamePlayerFactory::OnLeave(const std::string& userId)
{
    // This call is virtual: GamePlayerFactoryExt makes an unknown player here, so the error below
    // is for the base factory's lookup.
    const PlayerPtr player = GetPlayer(userId);
    if (player)
        player->IsInactive = false;
    else
        ::Log::Error("Leave of unknown player: {0}", userId);
    return player;
}

void GamePlayerFactory::AddNewPlayer(PlayerPtr player)
{
    std::lock_guard lock(mutex);
    mPlayers[player->UserId()] = player;
}

void GamePlayerFactory::RemovePlayer(const std::string& userId)
{
    std::lock_guard lock(mutex);
    mPlayers.erase(userId);
}

void GamePlayerFactory::Clear()
{
    std::lock_guard lock(mutex);
    mPlayers.clear();
}

PlayerPtr GamePlayerFactoryExt::GetPlayer(const std::string& userId)
{
    const auto [player, isNew] = FindOrAdd(userId);
    // Only the call that made the player asks for the profile, and does so outside the factory's
    // lock.
    if (isNew)
        player->Init();
    return player;
}

}
