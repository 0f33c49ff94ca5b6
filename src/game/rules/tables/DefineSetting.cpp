/*
 * Builds up the setting of one object in steps that overwrite each other, so their order matters.
 * Bind copies the row and its level, ParseParams applies the task's pairs one after another, and
 * ParseAbility replaces what the ability determines, such as directs, health and perhaps the
 * defend range. DoDefine comes last and turns the collected keys, defaults and further data into
 * the object's data fields.
 */
#include "game/rules/tables/DefineSetting.h"

#include "engine/base/maths/Rounding.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/payloads/Ability.h"
#include "game/rules/props/PropFields.h"
#include "game/rules/tables/DefineManager.h"

namespace Qel::MapData::Strategy {

namespace {

// The defaults come from the level row for builds and units, and from the row itself for items and
// nodes, which have no levels here.
void BindRow(DefineSetting& setting, DataType dataType, const KeyedRow& row, const auto& defaults)
{
    setting.Id = row.Id;
    setting.Key = row.Key;
    setting.Type = row.Type;
    setting.DataType = dataType;
    setting.DefineKeys = row.DefineKeys;
    setting.NoticeKeys = row.NoticeKeys;
    setting.DefineDefault = defaults.DefineDefault;
    setting.NoticeDefault = defaults.NoticeDefault;
}

template <auto member>
void SetParam(DefineSetting& setting, const Value& value)
{
    PropTable::Convert(value, setting.*member);
}

template <auto member>
void ChangeParamByPercent(DefineSetting& setting, const Value& percent)
{
    // The product is formed in 64 bits, so it can't overflow before the division, which drops the
    // fraction. A time of 200 with -25 becomes 200 * 75 / 100 = 150. It changes the value held at
    // this moment, so a parameter that sets the same time has to come earlier in the list.
    setting.*member = WrapInt32(setting.*member * (int64_t{percent.ToInt32()} + 100) / 100);
}

void SetDatasParam(DefineSetting& setting, const Value& pairs)
{
    setting.Datas = pairs.IsNil() ? pairs : Wire::ArrayOrEmpty(pairs);
}

void SetBuildModeParam(DefineSetting& setting, const Value& value)
{
    setting.BuildMode = value.ToByte();
    // The modes are found through the setting's Id, so the setting must be bound to a build
    // already; an Id without a build row throws DataError. A mode that the row doesn't list is
    // still stored, but leaves Type alone.
    const std::vector<DefineBuildMode>& modes = DefineManager::single().GetBuild(setting.Id).Modes;
    if (const auto mode = std::ranges::find(modes, setting.BuildMode, &DefineBuildMode::Mode);
        mode != modes.end())
        setting.Bind(*mode);
}

// What the object can do while it is being built.
void SetBuildAbility(DefineSetting& setting, const Value& packed)
{
    const Ability ability(Wire::Unpack(packed));
    // The ability may be of another level than the one bound. The row is bound again at that level
    // before the ability is parsed, because Bind would otherwise overwrite the DefendRange that
    // the ability gives.
    if (ability.Level != setting.Level && setting.DataType == DefineType::Unit && setting.Unit)
        setting.Bind(*setting.Unit, ability.Level);
    else if (ability.Level != setting.Level && setting.DataType == DefineType::Build && setting.Build)
        setting.Bind(*setting.Build, ability.Level);
    // No object is passed, so the ability's buffs are stored but don't count towards the
    // attributes.
    setting.ParseAbility(nullptr, &ability);
}

struct TaskParam
{
    std::string_view key;
    void (*apply)(DefineSetting& setting, const Value& value);
};

constexpr TaskParam taskParams[] = {
    {"user", SetParam<&DefineSetting::AccountId>},
    {"legion", SetParam<&DefineSetting::LegionId>},
    {"source", SetParam<&DefineSetting::Source>},
    {"system", SetParam<&DefineSetting::System>},
    {"targetId", SetParam<&DefineSetting::TargetId>},
    {"logicMode", SetParam<&DefineSetting::LogicMode>},
    {"initHealth", SetParam<&DefineSetting::Health>},
    {"healths", SetParam<&DefineSetting::Healths>},
    {"data", SetDatasParam},
    {"direction", SetParam<&DefineSetting::Direction>},
    {"forceDestroy", SetParam<&DefineSetting::ForceDestroy>},
    {"canRevive", SetParam<&DefineSetting::CanRevive>},
    {"needCustom", SetParam<&DefineSetting::NeedCustom>},
    {"recoverTime", SetParam<&DefineSetting::RecoverTime>},
    {"buildTime", SetParam<&DefineSetting::BuildTime>},
    {"removeTime", SetParam<&DefineSetting::RemoveTime>},
    {"sustainTime", SetParam<&DefineSetting::SustainTime>},
    {"recoverTimeChange", ChangeParamByPercent<&DefineSetting::RecoverTime>},
    {"buildTimeChange", ChangeParamByPercent<&DefineSetting::BuildTime>},
    {"removeTimeChange", ChangeParamByPercent<&DefineSetting::RemoveTime>},
    {"buildMode", SetBuildModeParam},
};

void AddDataField(OrderedMap<std::string, Value>& data, const std::string& key, int32_t value)
{
    // try_emplace leaves an existing field untouched and reports it, so a key that is both a
    // define and a notice key throws here.
    if (!data.try_emplace(key, value).second)
        throw DataError(Format("the data field {0} is defined twice", key));
}

void AddDataDefaults(OrderedMap<std::string, Value>& data, const std::vector<std::string>& keys,
                     const std::vector<int32_t>& defaults)
{
    // Defaults pair with keys by position. Surplus keys are allowed and get no field: three keys
    // with two defaults fill the first two.
    if (keys.size() < defaults.size())
        throw DataError(Format("there are {0} defaults, but only {1} keys", defaults.size(), keys.size()));
    for (size_t i = 0; i < defaults.size(); i++)
        AddDataField(data, keys[i], defaults[i]);
}

}

void DefineSetting::Bind(const DefineBuild& row, int32_t level)
{
    const DefineBuildLevel& levelRow = LevelRow(row.Levels, level);
    BindRow(*this, DefineType::Build, row, levelRow);
    Build = &row;
    Level = level;
    CanDestroy = row.CanDestroy;
    CanDefense = levelRow.CanDefense;
    DefendRange = levelRow.DefendRange;
    // A time of 0 counts as not set. If a parameter has set BuildTime to 30 and the level row says
    // 60, binding again keeps 30.
    RecoverTime = RecoverTime != 0 ? RecoverTime : levelRow.RecoverTime;
    BuildTime = BuildTime != 0 ? BuildTime : levelRow.BuildTime;
    RemoveTime = RemoveTime != 0 ? RemoveTime : levelRow.RemoveTime;
    Healths.clear();
}

void DefineSetting::Bind(const DefineUnit& row, int32_t level)
{
    const DefineUnitLevel& levelRow = LevelRow(row.Levels, level);
    BindRow(*this, DefineType::Unit, row, levelRow);
    Unit = &row;
    Level = level;
    CanMove = true;
    CanDestroy = row.CanDestroy;
    CanDefense = levelRow.CanDefense;
    // A unit's row gives no range; this holds until an ability brings a positive defend distance.
    DefendRange = 1;
    Healths = levelRow.Healths;
}

void DefineSetting::Bind(const DefineItem& row)
{
    BindRow(*this, DefineType::Item, row, row);
    CanDestroy = true;
    CanDefense = row.CanDefense;
    DefendRange = row.DefendRange;
    SelfDestroy = row.SelfDestroy;
    Healths.clear();
}

void DefineSetting::Bind(const DefineNode& row)
{
    BindRow(*this, DefineType::Node, row, row);
    CanDestroy = true;
}

void DefineSetting::Default(MapData::DataType dataType)
{
    DataType = dataType;
    CanDestroy = true;
    // With empty keys and defaults, DoDefine adds only the fields from Datas and System.
    DefineKeys = NoticeKeys = {};
    DefineDefault = NoticeDefault = {};
}

void DefineSetting::ParseAbility(const DefineData* object, const Ability* ability)
{
    if (!ability)
        return;
    DirectIds = ability->DirectIds;
    Buff = ability->Buff;
    Attr = ability->Attr;
    // The attributes must exist before the buffs are applied to them, and the buffs must be in
    // before ShowAttr is read below, so that distance and health include them.
    ObjectAttr.emplace(std::span<const int32_t>(Attr), BattleManager::Shared());
    if (object)
        ParseBuff(BattleBuff::DistinctBuff(*object, Buff, ability->BuffExtend), *ObjectAttr);
    ParseDirect(DefineManager::single().ProcessDirect(DirectIds));
    // A distance of 0 or less keeps the range that the row gave.
    if (const int32_t distance = ShowAttr().DefendDistance(); distance > 0)
        DefendRange = WrapByte(distance);
    // This replaces any health set before, so an initHealth parameter counts only when it comes
    // after buildAbility.
    Health = ShowAttr().Health();
}

void DefineSetting::ParseDirect(std::span<const Direct* const> directs)
{
    Behaviors.clear();
    for (const Direct* direct : directs)
        Behaviors.emplace_back(direct->Id, true);
    // The behaviors are replaced on each call, but CanAttack is only ever switched on: an empty
    // list doesn't take it away.
    CanAttack = CanAttack || !directs.empty();
}

void DefineSetting::ParseBuff(std::span<const BuffInfo> buffs, Qel::ObjectAttr& attr)
{
    for (const BuffInfo& info : buffs)
    {
        const auto buff = BattleManager::single().GetBuff(info.BuffId);
        // When this throws, the buffs before the unknown one have already changed attr.
        if (!buff)
            throw DataError(Format("the table buff has no row {0}", info.BuffId));
        buff->attrEffect.Effect(attr, 1);
    }
}

void DefineSetting::ParseParams(const Value& params, ForTask task)
{
    // A last key without a value is ignored: of five entries the pairs 0-1 and 2-3 are read.
    for (size_t i = 0; i + 1 < params.Size(); i += 2)
    {
        const std::string key = params.At(i).ToText();
        // Parameters take effect in list order. The ability is used only if BuildTime is positive
        // when its key is reached, so a buildTime that is to enable it must stand before it.
        if (const auto param = std::ranges::find(taskParams, key, &TaskParam::key);
            param != std::end(taskParams))
            param->apply(*this, params.At(i + 1));
        else if (key == "buildAbility" && BuildTime > 0 && task == ForTask::Create)
            SetBuildAbility(*this, params.At(i + 1));
    }
    // Nobody would revive a unit without an owner.
    if (DataType == DefineType::Unit && AccountId == 0)
        CanDestroy = true;
}

void DefineSetting::DoDefine(OrderedMap<std::string, Value>& data) const
{
    AddDataDefaults(data, DefineKeys, DefineDefault);
    AddDataDefaults(data, NoticeKeys, NoticeDefault);
    // These pairs may override a default: with a default of 5 for a key and a 9 for it here, the
    // field is 9. The last of repeated keys wins.
    for (size_t i = 0; i + 1 < Datas.Size(); i += 2)
        data.insert_or_assign(Datas.At(i).ToText(), Datas.At(i + 1));
    // Unlike the pairs above, this may not override: a field named system that is there already
    // throws.
    if (System > 0)
        AddDataField(data, "system", System);
}

}
