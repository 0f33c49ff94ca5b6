#pragma once

#include "framework/core/interfaces/GameServices.h"

#include <string>
#include <unordered_map>
#include <vector>

namespace Qel {

// Masters and their subordinates, by id. An id has at most one master.
class RelationService final : public SceneService<RelationService>
{
public:
    // Does nothing for an id that has a master.
    void Register(const std::string& masterId, const std::string& id);

    // Both return none for an unknown id.
    const std::string* LoadMaster(const std::string& id) const;
    const std::vector<std::string>* LoadSub(const std::string& masterId) const;
    void SaveSub(const std::string& masterId, const std::string& id);
    // Throws std::logic_error for an id that has a master.
    void SaveMaster(const std::string& masterId, const std::string& id);

    void OnInit() override;
    void OnUpdate() override {}

private:
    std::unordered_map<std::string, std::string> store;
    std::unordered_map<std::string, std::vector<std::string>> sub;
};

}
