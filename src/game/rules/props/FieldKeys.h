/*
 * Holds the texts that name fields, extension lists and property groups, so that a schema and a
 * table of fields refer to the same key through one constant. A group's DefineField declares its
 * keys in the schema and its Fields ties the same keys to members; FindField then looks a key up
 * by comparing the text. Changing a text here therefore moves both sides at once, but data or
 * callers that spell the old text no longer match. The views point at string literals, which live
 * as long as the program, so tables can keep them without a copy.
 */
#pragma once

#include <string_view>

namespace Qel::MapData::Strategy::DefineType {

// The keys under which fields are declared, read and written.
inline constexpr std::string_view Id = "id";
inline constexpr std::string_view Position = "position";
// The text is "user", not "account"; lookups go by the text.
inline constexpr std::string_view AccountId = "user";
inline constexpr std::string_view LegionId = "legion";
inline constexpr std::string_view GroupId = "group";
// The suffix keeps the key apart from the kind: in this same namespace Unit is already a DataType,
// and the same holds for Build, Item, Area, Node and others.
inline constexpr std::string_view UnitId = "unit";
inline constexpr std::string_view BuildId = "build";
inline constexpr std::string_view ItemId = "item";
inline constexpr std::string_view AreaId = "area";
inline constexpr std::string_view NodeId = "node";
inline constexpr std::string_view RegionId = "region";
inline constexpr std::string_view FortressId = "fortress";
inline constexpr std::string_view PutId = "put";
inline constexpr std::string_view MapManageId = "mapManage";
inline constexpr std::string_view Name = "name";
inline constexpr std::string_view LegionName = "legionName";
inline constexpr std::string_view IsOffice = "isOffice";
inline constexpr std::string_view AiUnitId = "aiUnit";
inline constexpr std::string_view AiBuildId = "aiBuild";
inline constexpr std::string_view AiFortressId = "aiFortress";
inline constexpr std::string_view Skin = "skin";
inline constexpr std::string_view Identity = "identity";
inline constexpr std::string_view Open = "open";
inline constexpr std::string_view Type = "type";
inline constexpr std::string_view MapNoId = "mapNoId";
// Its meaning depends on the group: MoveProp keeps the cells to the next station under it, FixProp
// the cells that the object takes up.
inline constexpr std::string_view Positions = "positions";
inline constexpr std::string_view Direction = "direction";
inline constexpr std::string_view BuildMode = "buildMode";
inline constexpr std::string_view Obvious = "obvious";
inline constexpr std::string_view Plan = "plan";
inline constexpr std::string_view PlanIndex = "planIndex";
inline constexpr std::string_view Speed = "speed";
inline constexpr std::string_view SpeedChange = "speedChange";
inline constexpr std::string_view Visible = "visible";
inline constexpr std::string_view CanVisible = "canVisible";
inline constexpr std::string_view View = "view";
inline constexpr std::string_view Combat = "combat";
inline constexpr std::string_view Interfere = "interfere";
inline constexpr std::string_view Health = "health";
// The underscore at the end keeps keys built on it apart from "health" and "healths", neither of
// which starts with "health_".
inline constexpr std::string_view HealthPrefix = "health_";
inline constexpr std::string_view AllHealth = "allHealth";
inline constexpr std::string_view Healths = "healths";
// Differs from AllHealth by the last letter only. FindField compares whole keys, so neither is
// found in place of the other.
inline constexpr std::string_view AllHealths = "allHealths";
inline constexpr std::string_view Ignore = "ignore";
// Kept in MoveProp::Status. The tables tie a key to a member, so the two names need not agree;
// ReadySustain and MapProp::Ready are another such pair.
inline constexpr std::string_view MoveStatus = "moveStatus";
inline constexpr std::string_view AttackTarget = "attackTarget";
inline constexpr std::string_view LastBeAttackTarget = "lastBeAttackTarget";
// Shares its name with the enum in Strategy and hides it inside this namespace, so code in here
// has to write Strategy::BehaviorPattern for the type.
inline constexpr std::string_view BehaviorPattern = "behaviorPattern";
inline constexpr std::string_view DoSustain = "doSustain";
inline constexpr std::string_view ReadySustain = "readySustain";
inline constexpr std::string_view Transmit = "transmit";
inline constexpr std::string_view UnitStatus = "unitStatus";
inline constexpr std::string_view BuildStatus = "buildStatus";
inline constexpr std::string_view InjuryData = "injuryData";
inline constexpr std::string_view Mode = "mode";
inline constexpr std::string_view Range = "range";
inline constexpr std::string_view AttrAbility = "attrAbility";
// Has the same text as BuffAbilityExtend. The method keeps them apart: Prop takes field keys in
// UpdateField and names of lists in UpdateExtend.
inline constexpr std::string_view BuffAbility = "buffAbility";
inline constexpr std::string_view Key = "key";
inline constexpr std::string_view Source = "source";
inline constexpr std::string_view LastRegion = "lastRegion";
inline constexpr std::string_view Level = "level";
inline constexpr std::string_view DirectIds = "directIds";
inline constexpr std::string_view DirectCool = "directCool";
inline constexpr std::string_view Behaviors = "behaviors";
inline constexpr std::string_view StartTime = "startTime";
inline constexpr std::string_view EndTime = "endTime";
inline constexpr std::string_view LogicMode = "logicMode";
inline constexpr std::string_view IntervalTime = "intervalTime";
inline constexpr std::string_view DispatchTime = "dispatchTime";
inline constexpr std::string_view DispatchTarget = "dispatchTarget";
inline constexpr std::string_view ManualTarget = "manualTarget";
inline constexpr std::string_view RefreshDefend = "refreshDefend";
inline constexpr std::string_view Battle = "battle";
inline constexpr std::string_view BattleStartIdentity = "battleStartIdentity";
// Hides the type Strategy::TargetMode inside this namespace, which is why DefineType.h qualifies
// the type where it defines the modes.
inline constexpr std::string_view TargetMode = "targetMode";
inline constexpr std::string_view TargetId = "targetId";

// Extension lists.
inline constexpr std::string_view BuffAbilityExtend = "buffAbility";
inline constexpr std::string_view ShowExtend = "show";
inline constexpr std::string_view DefineExtend = "define";
inline constexpr std::string_view NoticeExtend = "notice";
// Unlike the buff list, its text is not that of the field key: DirectCool is "directCool", so the
// two constants cannot be swapped.
inline constexpr std::string_view DirectCoolExtend = "direct";

// Property groups. The last one stands for the fields that an object stores itself.
inline constexpr std::string_view OpenPropType = "openProp";
inline constexpr std::string_view IdPropType = "idProp";
inline constexpr std::string_view NoPropType = "noProp";
inline constexpr std::string_view NodePropType = "nodeProp";
inline constexpr std::string_view MapPropType = "mapProp";
inline constexpr std::string_view MovePropType = "moveProp";
inline constexpr std::string_view AbilityPropType = "abilityProp";
inline constexpr std::string_view FixPropType = "fixProp";
inline constexpr std::string_view BattlePropType = "battleProp";
inline constexpr std::string_view SyncPropType = "syncProp";
inline constexpr std::string_view InstancePropType = "instanceProp";

}
