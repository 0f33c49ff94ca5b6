#pragma once

#include "engine/base/maths/Vectors.h"

#include <string>

namespace Qel::MapData {

// What the view window reports to the scene.
class MapDataNotice
{
public:
    virtual ~MapDataNotice() = default;
    virtual void OnReady() = 0;
    virtual void OnSwitchMap(const std::string& mapNoId) = 0;
    virtual void OnSwitchLevel(uint8_t level) = 0;
};

// The part of the map that the scene shows.
class MapDataLocation
{
public:
    virtual ~MapDataLocation() = default;
    virtual bool Contains(Vec2i position) = 0;
};

}
