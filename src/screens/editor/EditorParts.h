#pragma once

#include "game/terrain/blocks/BuildCover.h"
#include "game/terrain/blocks/BuildItem.h"

class BuildSkin;

namespace Qel {

// Gives a site in the editor its side, and shows it.
class BuildItemTerrain : public Component
{
public:
    static const FieldTable& Fields();

    Ref<BuildSkin> skin;
    Ref<BuildItem> item;

    void Red();
    void Green();
    void Blue();
    void Clear();
};

// A cover of resource cells, which may form a tree.
class BuildResourceTerrain : public BuildCover
{
public:
    static const FieldTable& Fields();

    std::vector<Ref<BuildResourceTerrain>> child;
    Ref<BuildResourceTerrain> parent;
};

}

// Lets the button beside it carry a template with its clicks.
class PaletteButton : public Component
{
public:
    static const FieldTable& Fields();
    // A click carries objects that may be changed; nobody changes this one.
    static Ref<SceneObject> AsPayload(const Template& source);

    Ref<Template> asset;

    void OnCreate() override;
};
