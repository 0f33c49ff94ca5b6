#include "game/battlefield/BattlefieldContent.h"

#include "engine/tree/Classes.h"
#include "game/battlefield/camera/FogOfWarModel.h"
#include "game/battlefield/camera/FogOfWarTeamSwitch.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/battlefield/ground/AreaShow.h"
#include "game/battlefield/ground/BattleLand.h"
#include "game/battlefield/ground/GridTerrain.h"
#include "game/battlefield/ground/MoveNode.h"
#include "game/battlefield/ground/Road.h"
#include "game/battlefield/ground/RoadShow.h"
#include "game/battlefield/skins/LightSkins.h"
#include "game/battlefield/skins/TowerSkin.h"
#include "game/battlefield/skins/UnitSkin.h"

void BattlefieldContent::Register()
{
    Classes::AddComponent<FogOfWarModel>();
    Classes::AddComponent<FogOfWarTeamSwitch>();
    Classes::AddComponent<FreeCamera>();
    Classes::AddComponent<AreaShow>();
    Classes::AddComponent<BattleLand>();
    Classes::AddComponent<GridTerrain>();
    Classes::AddComponent<MoveNode>();
    Classes::AddComponent<RoadLine>();
    Classes::AddComponent<RoadShow>();
    Classes::AddComponent<AnimUnitSkin>();
    Classes::AddComponent<BuildSkin>();
    Classes::AddComponent<ItemSkin>();
    Classes::AddComponent<NodeSkin>();
    Classes::AddComponent<ResourceSkin>();
    Classes::AddComponent<TowerSkin>();
    Classes::AddComponent<UnitSkin>();
    Classes::AddComponent<UnitSkinItem>();
}
