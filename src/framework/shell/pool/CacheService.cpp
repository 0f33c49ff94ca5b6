/*
 * Keeps a queue for each key: SetCache adds at the back, GetCache takes from the front.
 */
#include "framework/shell/pool/CacheService.h"

#include "engine/tree/SceneObject.h"

namespace Qel {

SceneObject* CacheService::GetCache(const std::string& key)
{
    const auto found = cache.find(key);
    if (found == cache.end() || found->second.empty())
        return nullptr;
    // A copy, since pop_front destroys the element.
    const Ref<SceneObject> oldest = found->second.front();
    found->second.pop_front();
    if (oldest)
        oldest->SetActive(true);
    return oldest.Get();
}

void CacheService::SetCache(const std::string& key, SceneObject* obj)
{
    cache[key].emplace_back(obj);
}

}
