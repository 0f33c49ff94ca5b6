#pragma once

#include "framework/core/interfaces/GameServices.h"

#include <memory>
#include <string>
#include <unordered_map>

namespace Qel {

class ObjectData;

// The data of objects by id, with sums over the subordinates that RelationService knows.
class StatisticsService final : public SceneService<StatisticsService>
{
public:
    using Data = std::shared_ptr<const ObjectData>;

    // For an id that has data, Register does nothing and SaveData throws std::logic_error.
    void Register(const std::string& id, Data data) { store.emplace(id, std::move(data)); }
    void SaveData(const std::string& id, Data data);
    Data LoadData(const std::string& id) const;

    // The type is a data index. An id without data counts as 0.
    float Get(const std::string& id, int32_t type) const;
    // Direct subordinates only.
    float SubCount(const std::string& masterId, int32_t type) const;
    float Count(const std::string& id, int32_t type) const { return Get(id, type) + SubCount(id, type); }

    void OnInit() override { store.clear(); }
    void OnUpdate() override {}

private:
    std::unordered_map<std::string, Data> store;
};

}
