#include "tools/packer/maps/CampaignMap.h"

CampaignMap::CampaignMap(const Json& map)
    : id(map["id"].ToInt()), half{map["half"][0].ToInt(), map["half"][1].ToInt()}
{
    for (size_t i = 0; i < map["sites"].Count(); i++)
    {
        const Json site = map["sites"][i];
        sites.push_back({{site[0].ToInt(), site[1].ToInt()},
                         site[2].ToText(),
                         site[3].ToInt(),
                         site[4].ToInt(),
                         site[5].ToInt()});
    }
    for (size_t i = 0; i < map["land"].Count(); i++)
        land.push_back(map["land"][i].ToText());
}

char CampaignMap::LetterAt(Vec2i cell) const
{
    const size_t row = size_t(int64_t(half.y) - cell.y), column = size_t(int64_t(half.x) + cell.x);
    return row < land.size() && column < land[row].size() ? land[row][column] : '=';
}
