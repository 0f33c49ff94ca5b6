#pragma once

#include "game/rules/battle/BattleBuff.h"
#include "game/rules/payloads/Logics.h"
#include "game/rules/tables/ObjectRows.h"

namespace Qel::MapData::Strategy {

struct Ability;
struct Direct;

// The setting of one object at one moment: what its row gives at its level, changed by its ability record and
// by the parameters of a task. It belongs to one caller and points into the loaded tables.
struct DefineSetting
{
    enum class ForTask
    {
        Create,
        Other
    };

    DefineSetting() = default;
    DefineSetting(const DefineBuild& row, int32_t level) { Bind(row, level); }
    DefineSetting(const DefineUnit& row, int32_t level) { Bind(row, level); }
    explicit DefineSetting(const DefineItem& row) { Bind(row); }
    explicit DefineSetting(const DefineNode& row) { Bind(row); }

    // Times that are set already are kept.
    void Bind(const DefineBuild& row, int32_t level);
    void Bind(const DefineUnit& row, int32_t level);
    void Bind(const DefineItem& row);
    void Bind(const DefineNode& row);
    void Bind(const DefineBuildMode& mode) { Type = mode.Type; }
    // For a kind without a table.
    void Default(MapData::DataType dataType);

    // Nothing changes without an ability. The buffs count only when the object is given.
    void ParseAbility(const DefineData* object, const Ability* ability);
    void ParseDirect(std::span<const Direct* const> directs);
    // Throws DataError for an unknown buff.
    static void ParseBuff(std::span<const BuffInfo> buffs, Qel::ObjectAttr& attr);
    // From nil or an array of key and value in turn, in that order. Unknown keys are ignored.
    void ParseParams(const Value& params, ForTask task);
    // Adds the object's first data fields. Throws DataError when a key is taken.
    void DoDefine(OrderedMap<std::string, Value>& data) const;

    ::ShowAttr ShowAttr() const { return ObjectAttr ? ::ShowAttr(*ObjectAttr) : ::ShowAttr(); }

    int32_t Id = 0;
    std::string Key;
    MapData::DataType DataType;
    uint8_t Type = 0;
    int32_t Level = 0;
    const DefineBuild* Build = nullptr;
    const DefineUnit* Unit = nullptr;

    bool CanMove = false;
    bool CanAttack = false;
    // It is deleted when it is destroyed.
    bool CanDestroy = false;
    bool CanDefense = false;
    // It stays on the map when it is destroyed.
    bool CanRevive = false;
    bool SelfDestroy = false;
    bool ForceDestroy = false;
    // It listens on its position with the custom logic.
    bool NeedCustom = false;
    uint8_t DefendRange = 0;
    // Seconds; 0 is none.
    int32_t RecoverTime = 0;
    int32_t BuildTime = 0;
    int32_t RemoveTime = 0;
    int32_t SustainTime = 0;
    Vec2i Direction;
    uint8_t BuildMode = 0;
    uint8_t Obvious = 0;

    std::vector<std::string> DefineKeys;
    std::vector<int32_t> DefineDefault;
    std::vector<std::string> NoticeKeys;
    std::vector<int32_t> NoticeDefault;

    // From the ability.
    std::vector<Behavior> Behaviors;
    std::vector<int32_t> DirectIds;
    std::vector<int32_t> Buff;
    std::vector<int32_t> Attr;
    std::optional<Qel::ObjectAttr> ObjectAttr;
    int32_t Health = 0;
    // The shares of a squad's members, in percent.
    std::vector<int32_t> Healths;

    int32_t AccountId = 0;
    int32_t LegionId = 0;
    int32_t TargetId = 0;
    int32_t LogicMode = 0;
    uint8_t Source = 0;
    int32_t System = 0;
    // Further data fields: key and value in turn, or nil.
    Value Datas;
};

}
