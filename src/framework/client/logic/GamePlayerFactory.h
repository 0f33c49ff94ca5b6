#pragma once

#include "framework/client/logic/GamePlayer.h"

#include <map>

namespace Qel::Corvane::Logic {

class PlayerFactory
{
public:
    virtual ~PlayerFactory() = default;

    // None for an unknown player.
    virtual PlayerPtr GetPlayer(const std::string& userId) = 0;
    virtual PlayerPtr GetLocalPlayer() const = 0;
};

// The players that a channel knows, around the one who sits here. Any thread.
class GamePlayerFactory : public PlayerFactory
{
public:
    explicit GamePlayerFactory(PlayerPtr localPlayer) : localPlayer(std::move(localPlayer)) {}

    PlayerPtr GetPlayer(const std::string& userId) override;
    PlayerPtr GetLocalPlayer() const override;
    // After another sign-in.
    void SetLocalPlayer(PlayerPtr player);

    PlayerPtr OnJoin(const std::string& userId);
    // The player stays known.
    PlayerPtr OnLeave(const std::string& userId);
    void AddNewPlayer(PlayerPtr player);
    void RemovePlayer(const std::string& userId);
    // The local player stays.
    void Clear();

protected:
    // The other player of that id, made when there is none. Tells whether it was made.
    std::pair<PlayerPtr, bool> FindOrAdd(const std::string& userId);

private:
    mutable std::mutex mutex;
    PlayerPtr localPlayer;
    std::map<std::string, PlayerPtr> mPlayers;
};

// Makes whoever is asked for, and has the profile loaded.
class GamePlayerFactoryExt : public GamePlayerFactory
{
public:
    using GamePlayerFactory::GamePlayerFactory;

    PlayerPtr GetPlayer(const std::string& userId) override;
};

}
