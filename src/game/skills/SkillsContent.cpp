/*
 * Registers the component types of effects, AI parts and engines with Classes, and the formatter
 * for Ai with the serializer.
 */
#include "game/skills/SkillsContent.h"

#include "engine/tree/Classes.h"
#include "game/objects/services/Formatters.h"
#include "game/skills/SkillPlans.h"
#include "game/skills/ai/AiPart.h"
#include "game/skills/effects/BuffEffect.h"
#include "game/skills/effects/BulletEffect.h"
#include "game/skills/effects/DefaultEffect.h"
#include "game/skills/effects/EnvironmentEffect.h"
#include "game/skills/effects/LaserEffect.h"
#include "game/skills/effects/MissileEffect.h"
#include "game/skills/effects/WarpEffect.h"

void Qel::SkillsContent::Register()
{
    Classes::AddComponent<BuffEffect>();
    Classes::AddComponent<BulletEffect>();
    Classes::AddComponent<DefaultEffect>();
    Classes::AddComponent<EnvironmentEffect>();
    Classes::AddComponent<LaserEffect>();
    Classes::AddComponent<MissileEffect>();
    Classes::AddComponent<WarpEffect>();
    Classes::AddComponent<AiPart>();
    Classes::AddComponent<CommandPart>();
    Corvane::Logic::SerializeTypes::Register(ControlFormatter<Ai>::instance);
    // Walks the whole table, so engines without a plan number are registered as well, and a row
    // added in SkillPlans needs no line here. The name comes from the table, unlike for the types
    // above.
    for (const SkillPlans::Engine& engine : SkillPlans::Engines())
        Classes::AddComponent(engine.type, engine.name);
}
