#pragma once

#include "game/rules/abilities/StrategyEffect.h"

// The rows of what a player collects and plays through. Slots of type Value are read by the screens or by the
// offline profile.
namespace Qel::MapData::Strategy {

// The whole table "config", whose rows are a key and a list.
struct Config
{
    struct Row
    {
        explicit Row(const Value& cells);

        std::string Key;
        Value Values;
    };

    Config() = default;
    explicit Config(const Value& rows);

    Value AccountXP;
    Value GameXP;
    Value CharacterConsume;
};

// Names one number that players, characters or legions have.
struct RelationGroup
{
    explicit RelationGroup(const Value& cells);

    int32_t Id = 0;
    std::string Key;
    std::string Name;
    std::string Desc;
    std::string Type;
};

struct Card
{
    explicit Card(const Value& cells);

    int32_t Id = 0;
    std::string Name;
    std::string Desc;
    std::string Icon;
    int32_t Quality = 0;
    std::string Type;
    Value Require;
    Value EffectText;
    Strategy::TargetEffect TargetEffect;
};

struct Trick
{
    explicit Trick(const Value& cells);

    int32_t Id = 0;
    std::string Name;
    std::string Desc;
    std::string Key;
    std::string Icon;
    int32_t Quality = 0;
    Strategy::TargetEffect TargetEffect;
    Value EffectText;
};

struct CharacterTrick
{
    explicit CharacterTrick(const Value& cells);

    int32_t TrickId = 0;
    // The level of the character that unlocks it.
    int32_t Level = 0;
};

struct Character
{
    explicit Character(const Value& cells);

    int32_t Id = 0;
    std::string Name;
    std::string Desc;
    std::string Key;
    std::string Icon;
    int32_t Level = 0;
    // Only shown; the skill that counts is in Effect.
    int32_t DirectId = 0;
    StrategyEffect Effect;
    std::vector<CharacterTrick> Tricks;
    int32_t UnitId = 0;
    Value Consume;
    std::string DirectDesc;
    // For a base of level 1, 2 and 3.
    TargetEffect SmallEffect;
    TargetEffect MiddleEffect;
    TargetEffect BigEffect;
};

struct MapFeature
{
    explicit MapFeature(const Value& cells);

    std::string key;
    std::string value;
};

// An object that is placed when a map starts.
struct MapInitConfig
{
    explicit MapInitConfig(const Value& cells);

    int32_t DataType = 0;
    Vec2i Position;
    int32_t Type = 0;
    int32_t Identity = 0;
    int32_t Template = 0;
    Value Params;
};

struct ChallengeMap
{
    explicit ChallengeMap(const Value& cells);

    int32_t Id = 0;
    int32_t MapId = 0;
    // Seconds; 0 is no limit.
    int32_t TimeOut = 0;
    std::vector<MapFeature> FeatureList;
    Value WinResult;
    std::vector<int32_t> CardList;
    Value LoseResult;
    std::vector<MapInitConfig> InitConfigList;
    // The feature "Ai": the brain of the computer players.
    int32_t Ai = 0;
};

}
