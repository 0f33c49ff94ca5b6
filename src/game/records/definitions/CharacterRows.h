#pragma once

#include "game/records/schema/Schema.h"

// Characters with their tricks, and cards.
namespace game::Corvane {

using project::core::Schema;

// The targets of an effect.
struct EffectItemRelation
{
    static const Schema& fields();
};

struct EffectItemListItem
{
    static const Schema& fields();
};

struct EffectItem
{
    static const Schema& fields();
};

struct TrickInfo
{
    static const Schema& fields();
};

// A trick of a character and the level that unlocks it.
struct TrickSetting
{
    static const Schema& fields();
};

struct CharacterInfo
{
    static const Schema& fields();
};

struct CardInfo
{
    static const Schema& fields();
};

// A character of the player. To get "attr", set "type" to "small", "middle" or "large" and refresh it.
struct UserCharacterInfo
{
    static const Schema& fields();
    // The attribute values of a list of EffectItem.
    static Json GetAttr(const Json& effects);
    // Writes the level, whatever the key. Returns the character.
    static Json SetData(const Json& character, std::string_view key, int32_t value);
};

}
