/*
 * Registers two entity systems and then the component classes of game objects, in one call that
 * takes no input and returns nothing. The lists are written out by hand, so a new class has to be
 * added here to be registered by this function.
 */
#include "game/objects/ObjectsContent.h"

#include "engine/tree/Classes.h"
#include "game/objects/bases/BaseControl.h"
#include "game/objects/bases/BaseElement.h"
#include "game/objects/bases/BaseEngine.h"
#include "game/objects/bases/BaseLogic.h"
#include "game/objects/bases/BasePart.h"
#include "game/objects/entities/CastTrailSystem.h"
#include "game/objects/entities/MoveSystem.h"
#include "game/objects/ground/PlainTerrain.h"
#include "game/objects/ground/TerrainBase.h"
#include "game/objects/ground/TerrainItem.h"
#include "game/objects/ground/TerrainMesh.h"
#include "game/objects/parts/AgentPart.h"
#include "game/objects/parts/AimPart.h"
#include "game/objects/parts/CastPart.h"
#include "game/objects/parts/FindPart.h"
#include "game/objects/parts/GridPathPart.h"
#include "game/objects/parts/LifePart.h"
#include "game/objects/parts/MovePart.h"
#include "game/objects/parts/TouchPart.h"
#include "game/objects/space/BaseGameSpace.h"

void Qel::ObjectsContent::Register()
{
    EntitySystems::Register<CastTrailSystem>();
    EntitySystems::Register<MoveSystem>();

    // BaseBody is not in this list. It is the shared base of BaseControl, whose field table takes
    // in the fields of BaseBody through Base<BaseBody>().
    Classes::AddComponent<BaseGameSpace>();
    Classes::AddComponent<BaseElement>();
    Classes::AddComponent<BaseLogic>();
    Classes::AddComponent<BaseEngine>();
    Classes::AddComponent<BasePart>();
    Classes::AddComponent<AgentPart>();
    Classes::AddComponent<AimPart>();
    Classes::AddComponent<CastPart>();
    Classes::AddComponent<GridPathPart>();
    Classes::AddComponent<LifePart>();
    Classes::AddComponent<MovePart>();
    Classes::AddComponent<TerrainBase>();
    Classes::AddComponent<PlainTerrain>();
    Classes::AddComponent<TerrainMesh>();
    Classes::AddComponent<TerrainItem>();
    // BaseControl builds on BaseBody and brings its own field table, with the definition that
    // content gives it as "detail".
    Classes::AddComponent<BaseControl>();
    Classes::AddComponent<FindPart>();
    Classes::AddComponent<TouchPart>();
}
