/*
 * Builds the field schemas of all kinds of objects once, on first use, and hands them out through
 * one accessor for each kind. The constructor of Schemas binds the relations, then the groups of
 * fields, and at last makes the schemas in the map known to each other through Init. A separate
 * function decides whether one identity may be the target of another.
 */
#include "game/rules/props/DefineType.h"

#include "engine/base/Log.h"
#include "game/mapdata/fields/DefineBase.h"
#include "game/mapdata/fields/FieldsDefine.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Area.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Places.h"
#include "game/rules/things/Unit.h"

namespace Qel::MapData::Strategy::DefineType {

namespace {

// Pairs the name of a group with the function that declares its fields.
struct GroupBinding
{
    std::string_view propType;
    DefineFieldInf declare;
};

constexpr GroupBinding openGroup{OpenPropType, OpenProp::DefineField};
constexpr GroupBinding idGroup{IdPropType, IdProp::DefineField};
constexpr GroupBinding nodeGroup{NodePropType, NodeProp::DefineField};
constexpr GroupBinding mapGroup{MapPropType, MapProp::DefineField};
constexpr GroupBinding moveGroup{MovePropType, MoveProp::DefineField};
constexpr GroupBinding fixGroup{FixPropType, FixProp::DefineField};
constexpr GroupBinding abilityGroup{AbilityPropType, AbilityProp::DefineField};
constexpr GroupBinding battleGroup{BattlePropType, BattleProp::DefineField};
constexpr GroupBinding syncGroup{SyncPropType, SyncProp::DefineField};
// The group of fields that belong to one kind of object alone. All kinds use the same group name,
// so a schema can have just one.
template <class Object>
constexpr GroupBinding ownGroup{InstancePropType, Object::DefineField};

void BindGroups(FieldsDefine& schema, std::initializer_list<GroupBinding> groups)
{
    // The groups are bound in the order of the list, and Finish closes the schema after the last.
    // It is called for an empty list too, as for mapManage.
    for (const GroupBinding& group : groups)
        schema.Bind(group.propType, group.declare);
    schema.Finish();
}

// The order of the relations and of the groups is part of the protocol.
struct Schemas
{
    Schemas()
    {
        // Skin is bound on the common definition, not in a group of one kind.
        DefineBase::FDM().BindNotice({Skin}).BindChess({Skin});
        BindRelations();
        BindGroups(account, {openGroup, mapGroup, abilityGroup, ownGroup<Strategy::Account>});
        BindGroups(unit.SetChess(true), {idGroup, mapGroup, moveGroup, abilityGroup, battleGroup, syncGroup,
                                         ownGroup<Strategy::Unit>});
        BindGroups(
            build.SetPosition(true).SetChess(true),
            {nodeGroup, mapGroup, fixGroup, abilityGroup, battleGroup, syncGroup, ownGroup<Strategy::Build>});
        // Nodes have no group of their own, and neither do items, fortresses or legions.
        BindGroups(node.SetPosition(true).SetChess(true), {nodeGroup, mapGroup, syncGroup});
        BindGroups(item.SetPosition(true).SetChess(true),
                   {nodeGroup, mapGroup, fixGroup, abilityGroup, battleGroup, syncGroup});
        BindGroups(area.SetChess(true), {idGroup, mapGroup, syncGroup, ownGroup<Strategy::Area>});
        BindGroups(fortress.SetPosition(true).SetManage(true), {mapGroup});
        BindGroups(region.SetPosition(true).SetManage(true), {mapGroup, ownGroup<Strategy::Region>});
        BindGroups(mapManage.SetPosition(true).SetManage(true), {});
        BindGroups(put.SetPosition(true), {mapGroup, ownGroup<Strategy::Put>});
        BindGroups(legion.SetPosition(true), {mapGroup});

        // The map holds pointers to members of this object, so it must never be moved or destroyed
        // while they are in use. The legion schema is bound above but is not in the map, so the
        // loop below does not call Init for it.
        FieldsDefine::FDMap = {&account, &unit,     &build,  &item, &area,
                               &node,    &fortress, &region, &put,  &mapManage};
        FieldsDefine::PositionProp = MapPropType;
        // Init receives the whole map, so it runs only after every schema has its relations and
        // groups.
        for (FieldsDefine* schema : FieldsDefine::FDMap)
            schema->Init(FieldsDefine::FDMap);
    }

    void BindRelations()
    {
        // The constants name the kinds here, and the lower-case members are the schemas. That is
        // why the classes of the same names are written with Strategy:: above.
        account.BindBeDepend(UnitId, Unit, AccountId, false)
            .BindBeDepend(BuildId, Build, AccountId, false)
            .BindBeDepend(ItemId, Item, AccountId, false)
            .BindBeDepend(NodeId, Node, AccountId, false);
        // Units in a build are the one relation bound with true; the others, those of the AI ids
        // included, pass false.
        build.BindBeDepend(UnitId, Unit, BuildId, true).BindBeDepend(AiUnitId, Unit, AiBuildId, false);
        fortress.BindBeDepend(UnitId, Unit, FortressId, false)
            .BindBeDepend(AiUnitId, Unit, AiFortressId, false)
            .BindBeDepend(BuildId, Build, FortressId, false)
            .BindBeDepend(AiBuildId, Build, AiFortressId, false);
    }

    // Members are initialised before the constructor's body runs, so each schema has its type and
    // id field by the time it is bound.
    FieldsDefine account{Account, AccountId};
    FieldsDefine unit{Unit, UnitId};
    FieldsDefine build{Build, BuildId};
    FieldsDefine node{Node, NodeId};
    FieldsDefine item{Item, ItemId};
    FieldsDefine area{Area, AreaId};
    FieldsDefine fortress{Fortress, FortressId};
    FieldsDefine region{Region, RegionId};
    FieldsDefine mapManage{MapManage, MapManageId};
    FieldsDefine put{Put, PutId};
    FieldsDefine legion{Legion, LegionId};
};

// The first call builds everything, and other threads that call meanwhile wait for it. The
// DefineField functions run during that time, so they must not call the accessors below: entering
// the initialisation again is undefined.
const Schemas& AllSchemas()
{
    // Never destroyed: workers may still read them while the process ends.
    static const Schemas& schemas = *new Schemas;
    return schemas;
}

}

bool IsTargetIdentity(int32_t selfIdentity, int32_t targetIdentity, TargetIdentity identity)
{
    // The identity to test against is a set of flags, and one match is enough.
    const auto [partner, enemy] = JudgeIdentity(selfIdentity, targetIdentity);
    ::Log::NotAnError("IsTargetIdentity: {0} {1} ", selfIdentity, targetIdentity);
    ::Log::NotAnError("IsTargetIdentity: {0} {1} {2} {3} {4}", PartnerTargetIdentity.Value(),
                      EnemyTargetIdentity.Value(), identity.Value(), partner, enemy);
    // Neutral means that the target has identity 0 and the acting side does not. With 5 against 0
    // this is true; with 0 against 0 it is false, and the result rests on JudgeIdentity and the
    // flags.
    const bool neutral = selfIdentity != 0 && targetIdentity == 0;
    // A set without flags puts no limit on the target, so 0 accepts every pair.
    return (partner && identity.Contain(PartnerTargetIdentity)) ||
           (enemy && identity.Contain(EnemyTargetIdentity)) ||
           (neutral && identity.Contain(NeutralTargetIdentity)) || identity.Value() == 0;
}

// The reference stays valid until the process ends, as do those of the accessors below, so callers
// may keep it.
const FieldsDefine& AccountField()
{
    return AllSchemas().account;
}

const FieldsDefine& UnitField()
{
    return AllSchemas().unit;
}

const FieldsDefine& BuildField()
{
    return AllSchemas().build;
}

const FieldsDefine& NodeField()
{
    return AllSchemas().node;
}

const FieldsDefine& ItemField()
{
    return AllSchemas().item;
}

const FieldsDefine& AreaField()
{
    return AllSchemas().area;
}

const FieldsDefine& FortressField()
{
    return AllSchemas().fortress;
}

const FieldsDefine& RegionField()
{
    return AllSchemas().region;
}

const FieldsDefine& MapManageField()
{
    return AllSchemas().mapManage;
}

const FieldsDefine& PutField()
{
    return AllSchemas().put;
}

// Gives the schema that is left out of FieldsDefine::FDMap, so a search of that map does not find
// it.
const FieldsDefine& LegionField()
{
    return AllSchemas().legion;
}

}
