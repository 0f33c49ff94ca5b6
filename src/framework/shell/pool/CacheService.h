#pragma once

#include "engine/base/Ref.h"
#include "framework/core/interfaces/GameServices.h"

#include <deque>
#include <string>
#include <unordered_map>

class SceneObject;

namespace Qel {

// The object pool: inactive scene objects under a text key. Use it through ObjectService.
class CacheService : public SceneService<CacheService>
{
public:
    // Takes out the oldest object of the key and activates it. None if there is none, or if it was destroyed.
    SceneObject* GetCache(const std::string& key);
    void SetCache(const std::string& key, SceneObject* obj);

    void OnInit() override { cache.clear(); }
    void OnUpdate() override {}

private:
    std::unordered_map<std::string, std::deque<Ref<SceneObject>>> cache;
};

}
