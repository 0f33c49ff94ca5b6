/*
 * Makes the editor's components known to the class registry, and the commands of three of them
 * callable by name. The names are plain strings, so whatever calls a command has to use exactly
 * the spelling given here.
 */
#include "screens/editor/EditorScreens.h"

#include "engine/tree/Classes.h"
#include "screens/editor/BuildGridTerrain.h"
#include "screens/editor/EditorLooks.h"
#include "screens/editor/EditorParts.h"
#include "screens/editor/EmptyPage.h"
#include "screens/editor/EmptySpace.h"

void EditorScreens::Register()
{
    using Qel::BuildGridTerrain;
    using Qel::BuildItemTerrain;
    Classes::AddComponent<BuildGridTerrain>();
    // Wrapped in a lambda because the command is more than the method: the upload follows only if
    // Save succeeds and the map is `online`. The upload is detached, so the command returns before
    // the service has answered, and the result shows in the log alone.
    Classes::AddMethod(ComponentType::Of<BuildGridTerrain>(), "Save", [](Component& on, const Payload&) {
        auto& map = dynamic_cast<BuildGridTerrain&>(on);
        if (map.Save() && map.online)
            map.Upload().Detach();
    });
    Classes::AddMethod<BuildGridTerrain>("ClearErr", &BuildGridTerrain::ClearErr);
    Classes::AddMethod<BuildGridTerrain>("MakeBoundary", &BuildGridTerrain::MakeBoundary);
    Classes::AddMethod<BuildGridTerrain>("MakeRoad", &BuildGridTerrain::MakeRoad);
    Classes::AddMethod<BuildGridTerrain>("FixCover", &BuildGridTerrain::FixCover);
    Classes::AddMethod<BuildGridTerrain>("Full", &BuildGridTerrain::Full);

    Classes::AddComponent<BuildItemTerrain>();
    Classes::AddMethod<BuildItemTerrain>("Red", &BuildItemTerrain::Red);
    Classes::AddMethod<BuildItemTerrain>("Green", &BuildItemTerrain::Green);
    Classes::AddMethod<BuildItemTerrain>("Blue", &BuildItemTerrain::Blue);
    Classes::AddMethod<BuildItemTerrain>("Clear", &BuildItemTerrain::Clear);

    Classes::AddComponent<EmptySpace>();
    Classes::AddMethod<EmptySpace>("AutoPoint", &EmptySpace::AutoPoint);
    Classes::AddMethod<EmptySpace>("RandomCover", &EmptySpace::RandomCover);
    Classes::AddMethod<EmptySpace>("RandomPoint", &EmptySpace::RandomPoint);

    // These are registered as components only, with no commands by name.
    Classes::AddComponent<Qel::BuildResourceTerrain>();
    Classes::AddComponent<PaletteButton>();
    Classes::AddComponent<BlockSides>();
    Classes::AddComponent<PatchCells>();
    Classes::AddComponent<EditorSea>();
    // Only its keys: the space builds this page.
    Classes::AddFunction<void()>("game.Page.EditorPage", "RegisterRefData", &EmptyPage::RegisterRefData);
}
