#include "game/objects/ObjectsContent.h"

#include "engine/tree/Classes.h"
#include "game/objects/bases/BaseElement.h"
#include "game/objects/bases/BaseEngine.h"
#include "game/objects/bases/BaseLogic.h"
#include "game/objects/bases/BasePart.h"
#include "game/objects/entities/CastTrailSystem.h"
#include "game/objects/entities/MoveSystem.h"
#include "game/objects/space/BaseGameSpace.h"

void Qel::ObjectsContent::Register()
{
    EntitySystems::Register<CastTrailSystem>();
    EntitySystems::Register<MoveSystem>();

    Classes::AddComponent<BaseGameSpace>();
    Classes::AddComponent<BaseElement>();
    Classes::AddComponent<BaseLogic>();
    Classes::AddComponent<BaseEngine>();
    Classes::AddComponent<BasePart>();
}
