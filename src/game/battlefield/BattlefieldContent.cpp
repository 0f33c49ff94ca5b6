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
}
