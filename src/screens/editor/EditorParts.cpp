/*
 * Small components for the editor's scene: one gives a site its side, one is a cover that can form
 * a tree, and one hands a template to the button beside it. A side is kept twice, as a number in
 * the item and as a look in the skin, and each command sets both so that they agree.
 */
#include "screens/editor/EditorParts.h"

#include "engine/tree/templates/Template.h"
#include "framework/ui/inputs/ButtonHelper.h"
#include "game/battlefield/skins/BuildSkin.h"

namespace Qel {

const FieldTable& BuildItemTerrain::Fields()
{
    static const FieldTable table = FieldTable::Of<BuildItemTerrain>("BuildItemTerrain")
                                        .Add("skin", &BuildItemTerrain::skin, "Shows the side")
                                        .Add("item", &BuildItemTerrain::item, "Keeps it");
    return table;
}

void BuildItemTerrain::Red()
{
    item->identity = 1;
    skin->Red();
}

void BuildItemTerrain::Green()
{
    item->identity = 2;
    skin->Green();
}

void BuildItemTerrain::Blue()
{
    item->identity = 3;
    skin->Blue();
}

void BuildItemTerrain::Clear()
{
    // 0 stands for no side, beside 1 for red, 2 for green and 3 for blue.
    item->identity = 0;
    skin->Clear();
}

const FieldTable& BuildResourceTerrain::Fields()
{
    static const FieldTable table = FieldTable::Of<BuildResourceTerrain>("BuildResourceTerrain")
                                        .Base<BuildCover>()
                                        .Add("child", &BuildResourceTerrain::child, "The covers below it")
                                        .Add("parent", &BuildResourceTerrain::parent, "The one above it");
    return table;
}

}

const FieldTable& PaletteButton::Fields()
{
    static const FieldTable table = FieldTable::Of<PaletteButton>("PaletteButton")
                                        .Add("asset", &PaletteButton::asset, "What the button chooses");
    return table;
}

Ref<SceneObject> PaletteButton::AsPayload(const Template& source)
{
    // Gives the template's root itself and not a copy, because EmptySpace::SetTemplate finds the
    // place in the palette by comparing addresses.
    return const_cast<SceneObject*>(&source.Root());
}

void PaletteButton::OnCreate()
{
    // Without a button on the same object, or without an asset, the component does nothing.
    if (auto* button = Object().Find<Qel::ButtonHelper>(); button && asset)
        button->clickGame = AsPayload(*asset);
}
