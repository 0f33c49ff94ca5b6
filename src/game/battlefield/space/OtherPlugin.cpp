#include "game/battlefield/space/OtherPlugin.h"

#include "framework/shell/pool/CacheService.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/services/ElementService.h"
#include "game/objects/services/EngineService.h"
#include "game/skills/SkillPlans.h"

namespace Qel {

namespace {

// A service, since a plugin's OnInit runs before that of EngineService, which drops all plans.
class OtherSkillPlans final : public GameService
{
public:
    void OnInit() override { SkillPlans::RegisterForOther(); }
    void OnUpdate() override {}
    void OnDestroy() override {}
};

}

GamePlugin::ServiceList OtherPlugin::GetRequireService() const
{
    return {EngineService::single(), ObjectService::single(), CacheService::single(),
            ElementService::single(), std::make_shared<OtherSkillPlans>()};
}

}
