#pragma once

#include <cstdint>

// What a battle's game space tells its UI space. A component on the UI space's object implements it.
class GameUiSpace
{
public:
    virtual ~GameUiSpace() = default;
    virtual void Init() = 0;
    // The battlefield is ready: for the first time, or again.
    virtual void Connect() = 0;
    virtual void Reconnect() = 0;
    // The map's extent in world units.
    virtual void InitSize(int32_t x, int32_t y) = 0;
    // The player's side.
    virtual void SetIdentity(int32_t id) = 0;
    // The map cannot be shown: its terrain is missing or damaged, or the server no longer has it.
    virtual void MapLost() = 0;
};
