#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Color.h"
#include "game/rules/battle/Global.h"

class Material;

// The materials and colours by which buildings and squads show their side. A base of their skins, so that
// content sets these as the skin's own fields.
struct SideLooks
{
    Ref<Material> red;
    Ref<Material> green;
    Ref<Material> blue;
    Ref<Material> none;
    Ref<Material> royal;
    Ref<Material> dark;
    Ref<Material> redTeam;
    Ref<Material> blueTeam;
    Color redColor;
    Color greenColor;
    Color blueColor;
    Color noneColor;
    bool keepColor = false;

    static const FieldTable& Fields();

    // The first two return null for None.
    Material* GetMaterial(Identity identity) const;
    Material* GetMaterial(Group group) const;
    Material* GetMaterial(Relation relation) const;
    Color GetColor(Relation relation) const;
};
