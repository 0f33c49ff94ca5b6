/*
 * Registers the battlefield's component types with the engine's class registry. Register is the
 * single entry point; it adds types itself and calls three local helpers for aiming, markers and
 * bars. Nothing is kept here, and no call uses the result of another. The list is written by hand,
 * so a new component type does not join it by being included.
 */
#include "game/battlefield/BattlefieldContent.h"

#include "engine/tree/Classes.h"
#include "game/battlefield/aiming/ArrowShow.h"
#include "game/battlefield/aiming/Assist.h"
#include "game/battlefield/aiming/AttackGuide.h"
#include "game/battlefield/aiming/AutoNavMesh.h"
#include "game/battlefield/aiming/DragSelect.h"
#include "game/battlefield/aiming/DragSelectNode.h"
#include "game/battlefield/aiming/LinkNode.h"
#include "game/battlefield/aiming/SkillShow.h"
#include "game/battlefield/bars/HealthBar.h"
#include "game/battlefield/bars/InfoBar.h"
#include "game/battlefield/bars/SideBars.h"
#include "game/battlefield/bars/SimpleBar.h"
#include "game/battlefield/bars/SkillBar.h"
#include "game/battlefield/bars/TitleBar.h"
#include "game/battlefield/bars/TrackBar.h"
#include "game/battlefield/camera/FogOfWarModel.h"
#include "game/battlefield/camera/FogOfWarTeamSwitch.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/battlefield/elements/AreaElement.h"
#include "game/battlefield/elements/BattleShow.h"
#include "game/battlefield/elements/MessageElement.h"
#include "game/battlefield/elements/NodeElement.h"
#include "game/battlefield/elements/TowerElement.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/battlefield/ground/AreaShow.h"
#include "game/battlefield/ground/BattleLand.h"
#include "game/battlefield/ground/GridTerrain.h"
#include "game/battlefield/ground/MoveNode.h"
#include "game/battlefield/ground/Road.h"
#include "game/battlefield/ground/RoadShow.h"
#include "game/battlefield/markers/AutoSelectNode.h"
#include "game/battlefield/markers/Billboard.h"
#include "game/battlefield/markers/CellMarkers.h"
#include "game/battlefield/markers/ElementMarkers.h"
#include "game/battlefield/markers/SelectRange.h"
#include "game/battlefield/markers/ShowRange.h"
#include "game/battlefield/panels/BuildPanel.h"
#include "game/battlefield/panels/MessagePanel.h"
#include "game/battlefield/panels/PlayerName.h"
#include "game/battlefield/panels/UnitPanel.h"
#include "game/battlefield/skins/BuffManager.h"
#include "game/battlefield/skins/LightSkins.h"
#include "game/battlefield/skins/TowerSkin.h"
#include "game/battlefield/skins/UnitSkin.h"
#include "game/battlefield/space/CoreGameSpace.h"

namespace {

// Called by Register, as are the two helpers below; the unnamed namespace keeps them out of reach
// of other sources.
void RegisterAiming()
{
    Classes::AddComponent<ArrowShow>();
    Classes::AddComponent<Assist>();
    Classes::AddComponent<AttackGuide>();
    Classes::AddComponent<AutoNavMesh>();
    Classes::AddComponent<DragSelect>();
    Classes::AddComponent<DragSelectNode>();
    Classes::AddComponent<LinkNode>();
    // Named with its namespace, unlike the rest of this group, as nothing here opens Qel.
    Classes::AddComponent<Qel::SkillShow>();
}

// SelectNode, SelectTool, ShowNode and SignTool have no include of their own name above; they come
// in through headers that are named otherwise.
void RegisterMarkers()
{
    Classes::AddComponent<AutoSelectNode>();
    Classes::AddComponent<Billboard>();
    Classes::AddComponent<SelectNode>();
    Classes::AddComponent<SelectRange>();
    Classes::AddComponent<SelectTool>();
    Classes::AddComponent<ShowNode>();
    Classes::AddComponent<ShowRange>();
    Classes::AddComponent<SignTool>();
}

// The same goes for bars such as HealthsBar, IconBar and PlayerBar: search for the class, not for
// a header of that name.
void RegisterBars()
{
    Classes::AddComponent<HealthBar>();
    Classes::AddComponent<HealthsBar>();
    Classes::AddComponent<IconBar>();
    Classes::AddComponent<InfoBar>();
    Classes::AddComponent<PlayerBar>();
    Classes::AddComponent<SimpleBar>();
    Classes::AddComponent<SimpleHealthBar>();
    Classes::AddComponent<SimpleHotBar>();
    Classes::AddComponent<SimpleIconBar>();
    Classes::AddComponent<SimpleModeBar>();
    Classes::AddComponent<SimpleTimeBar>();
    // Messages are found by their text: DateHelper sends "TimeOut" to the components of its "obj",
    // and this entry ties that text to the method. The compiler checks the method but not the
    // string, so changing the text on one side alone would part them. The method must also stay
    // accessible from here.
    Classes::AddMethod<SimpleTimeBar>("TimeOut", &SimpleTimeBar::TimeOut);
    Classes::AddComponent<SkillBar>();
    Classes::AddComponent<TitleBar>();
    Classes::AddComponent<TrackBar>();
}

}

// Lists the types that stand outside the three helpers, and calls the helpers in the middle. A
// type belongs either here or in one helper; none is added twice.
void BattlefieldContent::Register()
{
    Classes::AddComponent<CoreGameSpace>();
    Classes::AddComponent<BattleShow>();
    Classes::AddComponent<BuffManager>();
    // The elements live in Velkarn::Elements and are written in full, since no using declaration
    // brings them in. A new one from there needs the same prefix.
    Classes::AddComponent<Velkarn::Elements::AreaElement>();
    Classes::AddComponent<Velkarn::Elements::BuildElement>();
    Classes::AddComponent<Velkarn::Elements::FreeElement>();
    Classes::AddComponent<Velkarn::Elements::ItemElement>();
    Classes::AddComponent<Velkarn::Elements::MessageElement>();
    Classes::AddComponent<Velkarn::Elements::NodeElement>();
    Classes::AddComponent<Velkarn::Elements::TowerElement>();
    Classes::AddComponent<Velkarn::Elements::UnitElement>();
    Classes::AddComponent<BuildPanel>();
    Classes::AddComponent<MessagePanel>();
    Classes::AddComponent<PlayerName>();
    Classes::AddComponent<UnitPanel>();
    // The helpers run at this point, between the panels and the camera types; their types are not
    // repeated in this list.
    RegisterAiming();
    RegisterMarkers();
    RegisterBars();
    Classes::AddComponent<FogOfWarModel>();
    Classes::AddComponent<FogOfWarTeamSwitch>();
    Classes::AddComponent<FreeCamera>();
    Classes::AddComponent<AreaShow>();
    Classes::AddComponent<BattleLand>();
    Classes::AddComponent<GridTerrain>();
    Classes::AddComponent<MoveNode>();
    // RoadLine has no include of its own name and arrives through one of the others, so dropping
    // an include that looks unused can break this line.
    Classes::AddComponent<RoadLine>();
    Classes::AddComponent<RoadShow>();
    // Skins are added type by type: AnimUnitSkin, UnitSkin and UnitSkinItem have their own
    // entries, and adding one does not stand in for another in this list.
    Classes::AddComponent<AnimUnitSkin>();
    Classes::AddComponent<BuildSkin>();
    Classes::AddComponent<ItemSkin>();
    Classes::AddComponent<NodeSkin>();
    Classes::AddComponent<ResourceSkin>();
    Classes::AddComponent<TowerSkin>();
    Classes::AddComponent<UnitSkin>();
    Classes::AddComponent<UnitSkinItem>();
}
