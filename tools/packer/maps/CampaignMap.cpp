/*
 * Declares the fields an author may set on a campaign map, and finds the letter of land at a cell
 * counted from the map's middle.
 */
#include "tools/packer/maps/CampaignMap.h"

const FieldTable& CampaignMap::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CampaignMap>("CampaignMap")
            .Add("id", &CampaignMap::id, "The mapId of its row in the table mapChallenge")
            .Add("half", &CampaignMap::half,
                 "The columns and rows on each side of the cell 0,0; rows count upwards")
            .Add("land", &CampaignMap::land,
                 "Rows from the top down, a letter a cell: . grass, , meadow, f field, s sand, w wood, ^ "
                 "rock, "
                 "~ water, = deep water, # road, O site")
            .Add("sites", &CampaignMap::sites, "Their cells, in the order of initConfig in that row")
            .Add(
                "roads", &CampaignMap::roads,
                "[from, to, steps]: two sites, counted from 0, and a digit a cell: 0 right and down, 1 right "
                "and up, 2 up, 3 left and up, 4 left and down, 5 down. Odd columns lie half a cell lower");
    return table;
}

char CampaignMap::LetterAt(Vec2i cell) const
{
    // With half 10,8 the cell 0,0 is row 8, column 10, and y 8 is the top row. The 64-bit sums
    // cannot overflow, and a negative result wraps to a huge index that fails the bounds test
    // below.
    const size_t row = size_t(int64_t(half.y) - cell.y), column = size_t(int64_t(half.x) + cell.x);
    return row < land.size() && column < land[row].size() ? land[row][column] : '=';
}
