#pragma once

#include "framework/core/interfaces/GameServices.h"

#include <map>
#include <optional>
#include <vector>

namespace Qel {

class DataObject;

// The kinds in the data index of DataService.
namespace INFO_TYPE {

inline constexpr uint8_t BASE = 0;
inline constexpr uint8_t STATUS = 1;
inline constexpr uint8_t ITEM = 2;
inline constexpr uint8_t OBJECT = 3;

}

// The sides of a room game, and the data slots in which its controls count things.
class DataService final : public SceneService<DataService>
{
public:
    using Objects = std::vector<Ref<DataObject>>;

    int32_t PlayerIdentity = 0;
    // Seconds for which a list that is not empty is kept.
    float refreshTime = 2;

    // The controls of the player's side, and of all other sides from 1 on.
    const Objects& GetPlayers() { return Refresh(players, true); }
    const Objects& GetOther() { return Refresh(others, false); }

    // -1 if there is none.
    int32_t GetIndex(uint8_t type, int32_t category) const;
    void SetIndex(uint8_t type, int32_t category, int32_t value) { map[{type, category}] = value; }

    void OnInit() override {}
    void OnUpdate() override {}

private:
    struct CachedList
    {
        Objects objects;
        double lastTime = 0;
    };

    const Objects& Refresh(CachedList& list, bool ownSide) const;

    CachedList players;
    CachedList others;
    std::map<std::pair<uint8_t, int32_t>, int32_t> map;
};

}
