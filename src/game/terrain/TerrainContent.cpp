/*
 * Registers the terrain components with Classes, along with the methods of BuildTerrain that can
 * be called by name. Register is the single entry point; it leaves BuildTerrain and the parts it
 * is registered with to RegisterBuildTerrain and adds the remaining classes itself.
 */
#include "game/terrain/TerrainContent.h"

#include "engine/tree/Classes.h"
#include "game/terrain/areas/BuildArea.h"
#include "game/terrain/areas/Forcemap.h"
#include "game/terrain/areas/Heatmap.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/blocks/BuildCover.h"
#include "game/terrain/blocks/BuildData.h"
#include "game/terrain/blocks/BuildItem.h"
#include "game/terrain/blocks/BuildTerrain.h"
#include "game/terrain/looks/LandScenery.h"
#include "game/terrain/maps/AreaMapManager.h"

static void RegisterBuildTerrain()
{
    using Qel::BuildTerrain;
    Classes::AddComponent<Qel::AreaItem>();
    Classes::AddComponent<Qel::BuildArea>();
    Classes::AddComponent<Qel::BuildBlock>();
    Classes::AddComponent<Qel::BuildCover>();
    Classes::AddComponent<Qel::BuildItem>();
    Classes::AddComponent<BuildTerrain>();
    // The string is the registered name and does not follow the C++ one, so renaming a method must
    // leave it alone as long as something calls it by that string.
    Classes::AddMethod<BuildTerrain>("Random", &BuildTerrain::Random);
    Classes::AddMethod<BuildTerrain>("ClearAll", &BuildTerrain::ClearAll);
    Classes::AddMethod<BuildTerrain>("UpdateArea", &BuildTerrain::UpdateArea);
    Classes::AddMethod<BuildTerrain>("FixAreaPosition", &BuildTerrain::FixAreaPosition);
    Classes::AddMethod<BuildTerrain>("FixItem", &BuildTerrain::FixItem);
    Classes::AddMethod<BuildTerrain>("FixItemCover", &BuildTerrain::FixItemCover);
    Classes::AddMethod<BuildTerrain>("FixSub", &BuildTerrain::FixSub);
    Classes::AddMethod<BuildTerrain>("CheckSub", &BuildTerrain::CheckSub);
    // AutoFullBlock returns a routine, which has to be handed to StartRoutine on the component,
    // hence a lambda in place of the member pointer. The cast to a reference throws std::bad_cast
    // if `on` is no BuildTerrain.
    Classes::AddMethod(ComponentType::Of<BuildTerrain>(), "AutoFullBlock", [](Component& on, const Payload&) {
        on.StartRoutine(dynamic_cast<BuildTerrain&>(on).AutoFullBlock());
    });
    // The payload is the object of the block to start from.
    Classes::AddMethod(ComponentType::Of<BuildTerrain>(), "AutoEdgeBlock",
                       [](Component& on, const Payload& start) {
                           // The payload must hold a reference that is set, as it is followed at
                           // once. The block is looked up before the routine is made, so the
                           // routine receives the block and not the payload.
                           auto* block = start.Get<Ref<SceneObject>>()->Find<Qel::BuildBlock>();
                           on.StartRoutine(dynamic_cast<BuildTerrain&>(on).AutoEdgeBlock(block));
                       });
}

void TerrainContent::Register()
{
    RegisterBuildTerrain();
    Classes::AddComponent<LandScenery>();
    Classes::AddComponent<Qel::AreaMapLayer>();
    Classes::AddComponent<Qel::AreaMapManager>();
    Classes::AddComponent<Qel::BuildData>();
    Classes::AddComponent<Qel::Forcemap>();
    Classes::AddComponent<Qel::Heatmap>();
}
