/*
 * Turns an identity, a group or a relation into the material or ring colour that content has set
 * for it. Identity and group lookups answer null for a value without an entry, and the caller
 * decides what that means; relation lookups throw instead.
 */
#include "game/battlefield/skins/SideLooks.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/art/Material.h"

const FieldTable& SideLooks::Fields()
{
    using S = SideLooks;
    static const FieldTable table =
        FieldTable::Of<S>("SideLooks")
            .Add("red", &S::red, "Material of an enemy, and of the identity Red")
            .Add("green", &S::green, "Material of the player, and of the identity Green")
            .Add("blue", &S::blue, "Material of an ally, and of the identity Blue")
            .Add("none", &S::none, "Material of what nobody owns")
            .Add("royal", &S::royal, "Material of the group Royal")
            .Add("dark", &S::dark, "Material of the group Dark")
            .Add("redTeam", &S::redTeam, "Material of the group Red")
            .Add("blueTeam", &S::blueTeam, "Material of the group Blue")
            .Add("redColor", &S::redColor, "Selection ring of an enemy")
            .Add("greenColor", &S::greenColor, "Selection ring of the player")
            .Add("blueColor", &S::blueColor, "Selection ring of an ally")
            .Add("noneColor", &S::noneColor, "Selection ring of what nobody owns");
    return table;
}

Material* SideLooks::GetMaterial(Identity identity) const
{
    return identity == Identity::Red     ? red.Get()
           : identity == Identity::Green ? green.Get()
           : identity == Identity::Blue  ? blue.Get()
                                         : nullptr;
}

Material* SideLooks::GetMaterial(Group group) const
{
    // The order must follow the numbers of Group: 0 gives null, 3 gives redTeam, and 5 or more
    // lies past the five entries and gives null too.
    const Ref<Material> byGroup[] = {nullptr, royal, dark, redTeam, blueTeam};
    return size_t(group) < std::size(byGroup) ? byGroup[size_t(group)].Get() : nullptr;
}

Material* SideLooks::GetMaterial(Relation relation) const
{
    // Here 0 is nobody's, 1 the player's, 2 an ally's and 3 an enemy's; at throws
    // std::out_of_range for 4 and above. GetColor uses the same order, so change both together.
    return std::array{none, green, blue, red}.at(size_t(relation)).Get();
}

Color SideLooks::GetColor(Relation relation) const
{
    return std::array{noneColor, greenColor, blueColor, redColor}.at(size_t(relation));
}
