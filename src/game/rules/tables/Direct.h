#pragma once

#include "game/rules/abilities/StrategyEffect.h"
#include "game/rules/props/DefineType.h"

#include <map>
#include <optional>

namespace Qel::MapData::Strategy {

class IdentityData;

enum class DirectMode : uint8_t
{
    Main = 0,
    Release = 1,
    Repair = 2,
    Build = 3,
    Place = 4,
    StartActive = 5,
    Mine = 6,
    GroupBuff = 7,
    CreateUnit = 8,
    Status = 9,
    CreateRewardItem = 10,
    CreateAssist = 11,
    ChangeIdentity = 12,
    DestroyTarget = 13,
    TransferLegionBase = 14,
    TransferUserBase = 15,
    DefenseRobot = 16,
    ChangeLevel = 17,
    ChangeKey = 18
};

enum class ReleaseType : uint8_t
{
    None = 0,
    Attack = 1,
    MapArea = 2,
    Anti = 3,
    SpeedTeleport = 4
};

// A direct that its target carries along and passes on.
struct TransmitSetting
{
    explicit TransmitSetting(const Value& cells);

    int32_t Type = 0;
    // Bit n - 1 for action n.
    int32_t TriggerAction = 0;
    bool CanCover = false;
    int32_t DirectId = 0;
};

// An ability that an object or a player releases: a strike, a skill, a card.
struct Direct
{
    explicit Direct(const Value& cells);

    bool ValidTarget(DataType dataType, int32_t id) const;
    // By the key of the target's row. Throws DataError for an unknown build, unit or area.
    bool ValidTarget(DataType dataType, std::string_view key) const;
    // Whether a may release it at b.
    bool ValidIdentity(const IdentityData& a, const IdentityData& b) const;
    bool ValidIdentity(int32_t a, int32_t b) const;

    // Throws DataError when Default is too short.
    const Value& DefaultAt(size_t index) const;
    // Released by mode Release, and with a skill in the first place of Default.
    bool ReleasesSkill() const;

    int32_t Id = 0;
    std::string Icon;
    std::string IconType;
    uint8_t Range = 0;
    uint8_t MaxDistance = 0;
    bool AutoMove = false;
    // Milliseconds, but the interval is in seconds.
    int32_t CoolTime = 0;
    int32_t ReadyTime = 0;
    int32_t CastTime = 0;
    int32_t SustainedTime = 0;
    int32_t IntervalTime = 0;
    uint8_t Multi = 0;
    Strategy::TargetIdentity TargetIdentity{0};
    DirectMode Mode = DirectMode::Main;
    uint8_t AutoMode = 0;
    int32_t AutoType = 0;
    Strategy::TargetMode TargetMode{0};
    int32_t OperationId = 0;
    Strategy::ReleaseType ReleaseType = Strategy::ReleaseType::None;
    std::vector<std::string> Params;
    // Its meaning depends on Mode and ReleaseType.
    ValueArray Default;
    int32_t TriggerEvent = 0;
    Value Effect;
    std::string Name;
    std::string Desc;
    // The data types that it may target, each with the ids of the rows allowed; an empty list allows all.
    std::map<int32_t, std::vector<int32_t>> TargetSelect;
    // Of directs with the same Define only that of the highest DefineLevel counts.
    int32_t Define = 0;
    int32_t DefineLevel = 0;
    std::optional<Strategy::TransmitSetting> TransmitSetting;
    std::optional<StrategyEffect> TransmitEffect;
    int32_t SkillId = 0;
};

}
