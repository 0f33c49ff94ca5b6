#pragma once

#include "engine/base/fields/FieldTable.h"

// The land of one map as its author draws it: an item of a file in content/maps. What stands on it, and how a
// match goes there, are rows of the tables mapChallenge and buildTemplate.
struct CampaignMap
{
    static const FieldTable& Fields();

    int32_t id = 0;
    Vec2i half;
    std::vector<std::string> land;
    std::vector<Vec2i> sites;
    Json roads;

    // Deep water outside the map.
    char LetterAt(Vec2i cell) const;
    bool IsLand(Vec2i cell) const { return LetterAt(cell) != '~' && LetterAt(cell) != '='; }
};
