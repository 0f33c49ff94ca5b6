#pragma once

#include "engine/base/json/Json.h"
#include "engine/base/maths/Vectors.h"

#include <string>
#include <vector>

// One map as its author writes it: an item of a file in content/maps.
struct CampaignMap
{
    // [x, y, kind, level, troops, owner]; owner 0 is nobody, 1 the player.
    struct Site
    {
        Vec2i cell;
        std::string kind;
        int32_t level = 0;
        int32_t troops = 0;
        int32_t owner = 0;
    };

    explicit CampaignMap(const Json& map);

    int32_t id = 0;
    std::vector<Site> sites;
    // Rows from y = half.y down to -half.y, each from x = -half.x to half.x. A letter a cell: . grass, ,
    // meadow, f field, s sand, w wood, ^ rock, ~ water, = deep water, # road, O site.
    Vec2i half;
    std::vector<std::string> land;

    // Deep water outside the map.
    char LetterAt(Vec2i cell) const;
    bool IsLand(Vec2i cell) const { return LetterAt(cell) != '~' && LetterAt(cell) != '='; }
};
