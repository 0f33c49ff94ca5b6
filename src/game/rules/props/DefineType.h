/*
 * Gives the numeric codes that the strategy rules share, and access to the field schemas of the
 * map objects. Object kinds (apart from Any) and schedule logics exist twice, as a plain byte and
 * as a typed constant made from that byte, so each number is written down once. Choices that can
 * be combined are types built on TargetFlags, which unites values with And and tests them with
 * Contain. Player sides are integers of their own, judged by equality in JudgeIdentity.
 */
#pragma once

#include "game/mapdata/wire/BaseData.h"
#include "game/rules/props/FieldKeys.h"

#include <array>

namespace Qel::MapData {
// The schemas are only returned by reference here, so the name is enough; code that calls their
// members has to include FieldsDefine.h itself.
class FieldsDefine;
}

namespace Qel::MapData::Strategy {

// Bit flags that travel as one byte.
template <class Self>
struct TargetFlags : TypeEnumExtend
{
    using TypeEnumExtend::TypeEnumExtend;

    // Whether the two share a bit.
    constexpr bool Contain(Self other) const { return (Value() & other.Value()) != 0; }
    // The bits of both.
    static constexpr Self And(Self first, Self second) { return Self(first.Value() | second.Value()); }
};

// How an object chooses among its targets, and which kinds they may be.
struct TargetModeDefine : TargetFlags<TargetModeDefine>
{
    using TargetFlags::TargetFlags;
};

// The shape of a direct's target.
struct TargetMode : TargetFlags<TargetMode>
{
    using TargetFlags::TargetFlags;
};

// The sides that a skill or direct may affect; 0 is all.
struct TargetIdentity : TargetFlags<TargetIdentity>
{
    using TargetFlags::TargetFlags;
};

// Not built on TargetFlags: its values run from 0 to 3 and exclude one another, so 3 is a choice
// of its own and not 1 and 2 together.
struct TargetVisible : TypeEnumExtend
{
    using TypeEnumExtend::TypeEnumExtend;
};

// The codes of the strategy game and the field schemas of its objects.
namespace DefineType {

inline constexpr uint8_t AccountByte = 1;
inline constexpr uint8_t NodeByte = 2;
inline constexpr uint8_t PathNodeByte = 3;
inline constexpr uint8_t ForceByte = 4;
inline constexpr uint8_t BuildByte = 5;
inline constexpr uint8_t UnitByte = 6;
inline constexpr uint8_t ItemByte = 7;
inline constexpr uint8_t AreaByte = 8;
inline constexpr uint8_t LegionByte = 9;
inline constexpr uint8_t FortressByte = 10;
inline constexpr uint8_t RegionByte = 11;
inline constexpr uint8_t PutByte = 12;
inline constexpr uint8_t GroupByte = 13;
// From 128 on a code fits only an unsigned byte; as a signed one, 128 would read as -128.
inline constexpr uint8_t MapByte = 128;
inline constexpr uint8_t MapManageByte = 129;
inline constexpr uint8_t ManageByte = 130;

// No kind above uses 0, which leaves it free to stand for any of them.
inline constexpr DataType Any{0};
inline constexpr DataType Account{AccountByte};
inline constexpr DataType Node{NodeByte};
inline constexpr DataType PathNode{PathNodeByte};
inline constexpr DataType Force{ForceByte};
inline constexpr DataType Build{BuildByte};
inline constexpr DataType Unit{UnitByte};
inline constexpr DataType Item{ItemByte};
inline constexpr DataType Area{AreaByte};
inline constexpr DataType Legion{LegionByte};
inline constexpr DataType Fortress{FortressByte};
inline constexpr DataType Region{RegionByte};
inline constexpr DataType Put{PutByte};
inline constexpr DataType Group{GroupByte};
inline constexpr DataType Map{MapByte};
inline constexpr DataType MapManage{MapManageByte};
inline constexpr DataType Manage{ManageByte};

// References to a kind alone.
inline BaseData AccountBase()
{
    return {Account, {}};
}
inline BaseData BuildBase()
{
    return {Build, {}};
}
inline BaseData UnitBase()
{
    return {Unit, {}};
}
inline BaseData ItemBase()
{
    return {Item, {}};
}
inline BaseData AnyBase()
{
    return {Any, {}};
}

// What a move or touch schedule carries.
inline constexpr uint8_t AttackLogicByte = 1;
inline constexpr uint8_t ListenLogicByte = 2;
inline constexpr uint8_t SearchLogicByte = 3;
inline constexpr uint8_t ReturnLogicByte = 4;
inline constexpr uint8_t TauntLogicByte = 5;
inline constexpr uint8_t RepairLogicByte = 6;
inline constexpr uint8_t TeleportLogicByte = 126;
inline constexpr uint8_t CustomLogicByte = 250;
inline constexpr uint8_t TargetTouchLogicByte = 251;
inline constexpr uint8_t BuffTouchLogicByte = 252;

inline constexpr LogicType AttackLogic{AttackLogicByte};
inline constexpr LogicType ListenLogic{ListenLogicByte};
inline constexpr LogicType SearchLogic{SearchLogicByte};
inline constexpr LogicType ReturnLogic{ReturnLogicByte};
inline constexpr LogicType TauntLogic{TauntLogicByte};
inline constexpr LogicType RepairLogic{RepairLogicByte};
inline constexpr LogicType TeleportLogic{TeleportLogicByte};
inline constexpr LogicType CustomLogic{CustomLogicByte};
// The typed names of 251 and 252 drop the "Touch" of their byte names.
inline constexpr LogicType TargetLogic{TargetTouchLogicByte};
inline constexpr LogicType BuffLogic{BuffTouchLogicByte};

// 0 shares no bit with any value, so Contain is false for it even against itself.
inline constexpr TargetModeDefine NoneTargetMode{0};
inline constexpr TargetModeDefine DistanceTargetMode{1};
inline constexpr TargetModeDefine HealthTargetMode{2};
inline constexpr TargetModeDefine DescTargetMode{4};
inline constexpr TargetModeDefine UnitTargetMode{64};
inline constexpr TargetModeDefine BuildTargetMode{128};
// And unites the bits: 64 | 128 = 192. Contain asks for one shared bit, not for all: 192 & 64 =
// 64, so a value with the unit bit alone passes against this one too.
inline constexpr auto UnitAndBuildTargetMode = TargetModeDefine::And(UnitTargetMode, BuildTargetMode);

// Qualified because the key TargetMode from FieldKeys.h hides the type inside this namespace. The
// values are numbers rather than single bits: 3 & 1 = 1, so telling range from single takes a
// comparison of the whole value, not Contain.
inline constexpr Strategy::TargetMode SingleTargetMode{1};
inline constexpr Strategy::TargetMode SelfTargetMode{2};
inline constexpr Strategy::TargetMode RangeTargetMode{3};

// One bit per side, so partner and enemy together are 4 | 8 = 12. An empty set contains none of
// them, so 0 as "all" needs a test of its own beside Contain.
inline constexpr TargetIdentity NeutralTargetIdentity{1};
inline constexpr TargetIdentity SelfTargetIdentity{2};
inline constexpr TargetIdentity PartnerTargetIdentity{4};
inline constexpr TargetIdentity EnemyTargetIdentity{8};

inline constexpr TargetVisible NormalTargetVisible{0};
inline constexpr TargetVisible EnemyTargetVisible{1};
inline constexpr TargetVisible ForceTargetVisible{2};
inline constexpr TargetVisible LegionTargetVisible{3};

// The sides of players.
inline constexpr int32_t FirstIdentity = 0x40000000;
inline constexpr int32_t SecondIdentity = 0x20000000;
inline constexpr int32_t ThirdIdentity = 0x10000000;
// 0x70000000, still positive as an int32_t because the sign bit stays free.
inline constexpr int32_t BaseIdentity = FirstIdentity | SecondIdentity | ThirdIdentity;
inline constexpr int32_t GoldIdentity = BaseIdentity;
inline constexpr int32_t BlackIdentity = 1;
inline constexpr int32_t RedIdentity = 2;
inline constexpr int32_t BlueIdentity = 4;
inline constexpr int32_t NoneIdentity = 0;
inline constexpr std::array IdentityList = {FirstIdentity, SecondIdentity, ThirdIdentity};

inline constexpr uint8_t FullMap = 1;
inline constexpr uint8_t SingleMap = 2;
inline constexpr uint8_t PveMap = 3;
inline constexpr uint8_t PvpMap = 4;

// What an element change does to a buff list.
inline constexpr int32_t InsertExtend = 255;
inline constexpr int32_t UpdateExtend = 254;
// Needs the signed type: cut to a byte, -1 would become 255 and look like InsertExtend.
inline constexpr int32_t DeleteExtend = -1;
inline constexpr int32_t BatchDeleteExtend = -3;

inline constexpr uint8_t NormalObvious = 0;
inline constexpr uint8_t SelfObvious = 1;
inline constexpr uint8_t LegionObvious = 2;
inline constexpr uint8_t InfluenceObvious = 3;

inline constexpr uint8_t AssistUnitSource = 1;

// Both are false until judged; JudgeIdentity sets exactly one of them.
struct Sides
{
    bool partner = false;
    bool enemy = false;
};
// Compares the whole numbers and not their bits: FirstIdentity against BaseIdentity is an enemy
// although they share 0x40000000, and two sides of 0 are partners.
constexpr Sides JudgeIdentity(int32_t selfIdentity, int32_t targetIdentity)
{
    return {.partner = selfIdentity == targetIdentity, .enemy = selfIdentity != targetIdentity};
}
// Whether one side may affect the other. The self flag is the caller's business.
bool IsTargetIdentity(int32_t selfIdentity, int32_t targetIdentity, TargetIdentity identity);

// The schemas fix the wire index of every field. All are built at the first call, from any thread.
const FieldsDefine& AccountField();
const FieldsDefine& UnitField();
const FieldsDefine& BuildField();
const FieldsDefine& NodeField();
const FieldsDefine& ItemField();
const FieldsDefine& AreaField();
const FieldsDefine& FortressField();
const FieldsDefine& RegionField();
const FieldsDefine& MapManageField();
const FieldsDefine& PutField();
const FieldsDefine& LegionField();

}

}
