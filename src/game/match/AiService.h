#pragma once

#include "framework/core/interfaces/GameServices.h"

#include <string>
#include <unordered_map>
#include <vector>

namespace Qel::MapData::Strategy {
class Build;
}

namespace Qel {

// What the behaviour graph knows of one computer player.
struct AiInfo
{
    int32_t id = 0;
    // It may act: it is not eliminated, and the match runs.
    bool free = true;
    // The chance in percent that a Brain node acts.
    int32_t brain = 0;
    // By the key of a build, the game time at which a Move node last sent its troops.
    std::unordered_map<std::string, float> moveTimeRecord;
    // The builds it holds.
    std::vector<std::shared_ptr<MapData::Strategy::Build>> list;
};

// The computer players of the local match. An id that is none of them is ignored.
class AiService final : public SceneService<AiService>
{
public:
    using BuildPtr = std::shared_ptr<MapData::Strategy::Build>;

    // In the order of their making; none is removed.
    std::vector<std::shared_ptr<AiInfo>> aiList;

    // Returns the id.
    int32_t MakeAi(int32_t id, int32_t brain);
    void DestroyAi(int32_t id);
    void SetBuild(int32_t id, const BuildPtr& build);
    void CancelBuild(int32_t id, const BuildPtr& build);
    // Stops all of them.
    void Clear();

    void OnInit() override { aiList.clear(); }
    void OnUpdate() override {}

private:
    AiInfo* Find(int32_t id) const;
};

}
