/*
 * Turns a JSON list of maps into the text assets of each map and a template that names them. A
 * MapPacker serves one map: it checks the shape of the land, then collects blocks, sites and roads
 * in its MapFiles. A mistake clears isSound but mostly lets the work go on, so that one run
 * reports many. Areas and assets follow only if the map is still sound. Cells count from the
 * middle of the map with y upwards, while the rows of the land count from the top.
 */
#include "engine/base/text/Format.h"
#include "game/terrain/areas/Hotmap.h"
#include "game/terrain/looks/HexShape.h"
#include "game/terrain/maps/MapFiles.h"
#include "tools/packer/FileContext.h"
#include "tools/packer/Steps.h"
#include "tools/packer/maps/CampaignMap.h"

#include <algorithm>
#include <cmath>

namespace {

// The pieces of a map are those of this template whose names are a family's and a number: "Pieces/Wood2".
constexpr std::string_view pieceList = "templates/Terrains/Pieces.json";

// Cells for roads and sites get plain grass, without a bush. An unknown letter gives an empty
// family, for which AddBlock finds no piece and notes a mistake.
std::string_view PieceFamily(char letter, Vec2i cell)
{
    const bool hasBush = HexShape::Pick(cell, 1, 5) == 0;
    switch (letter)
    {
    case '.':
        return hasBush ? "GrassBush" : "Grass";
    case ',':
        return hasBush ? "MeadowBush" : "Meadow";
    case '#':
    case 'O':
        return "Grass";
    case 'f':
        return "Field";
    case 's':
        return "Sand";
    case 'w':
        return "Wood";
    case '^':
        return "Rock";
    default:
        return {};
    }
}

class MapPacker
{
public:
    MapPacker(SourceFile& file, FileContext& context, const Json& json, const Json& pieces)
        : file(file), context(context), json(json), pieces(pieces)
    {
        CampaignMap::Fields().Read(&map, json, context);
    }

    void Pack()
    {
        // Stops at once, since the later steps look up letters by cell and AddAssets reads the
        // first row.
        if (!CheckShape())
            return;
        AddBlocks();
        AddSites();
        for (size_t i = 0; i < map.roads.Count(); i++)
            AddRoad(i);
        if (!isSound)
            return;
        AddAreas();
        AddAssets();
    }

private:
    // Names the line of the entry at this index, or that of the map's own start if the list is
    // empty or absent.
    void Mistake(std::string_view list, size_t index, const std::string& text)
    {
        isSound = false;
        const int line = json[list].Count() > 0 ? context.LineOf(json[list], index) : context.LineOf(json, 0);
        file.Mistake(Format("line {0}: map {1}: {2}", line, map.id, text));
    }

    // The place as an author counts it, from 1 at the top left. With half 3,2 the cell -3,2 is
    // letter 1 of row 1, and 0,0 is letter 4 of row 3.
    std::string PlaceInLand(Vec2i cell) const
    {
        return Format("letter {0} of row {1}", map.half.x + cell.x + 1, map.half.y - cell.y + 1);
    }

    bool CheckShape()
    {
        // A half of 3,2 asks for 5 rows of 7 letters. The sum is made in 64 bits, so that a huge
        // half cannot overflow. A negative half gives a negative count that no land can match.
        const int64_t rows = 2 * int64_t(map.half.y) + 1, columns = 2 * int64_t(map.half.x) + 1;
        if (std::ssize(map.land) != rows)
            Mistake("land", 0, Format("the land must have {0} rows", rows));
        for (size_t row = 0; row < map.land.size(); row++)
            if (std::ssize(map.land[row]) != columns)
                Mistake("land", row, Format("the row must have {0} letters", columns));
        return isSound;
    }

    void AddBlocks()
    {
        for (int32_t y = -map.half.y; y <= map.half.y; y++)
            for (int32_t x = -map.half.x; x <= map.half.x; x++)
                if (map.IsLand({x, y}))
                    AddBlock({x, y});
    }

    void AddBlock(Vec2i cell)
    {
        const char letter = map.LetterAt(cell);
        const std::string family = Format("Pieces/{0}", PieceFamily(letter, cell));
        std::vector<int32_t> choices;
        // Compares the name up to its first digit, so "Pieces/Grass1" belongs to Grass but
        // "Pieces/GrassBush1" does not. A name without a digit counts whole.
        for (size_t i = 0; i < pieces.Count(); i++)
            if (const std::string name = pieces[i].ToText();
                name.substr(0, name.find_first_of("0123456789")) == family)
                choices.push_back(int32_t(i));
        if (choices.empty())
            return Mistake("land", size_t(map.half.y - cell.y),
                           Format("there is no land for the letter \"{0}\"", std::string(1, letter)));
        // Furrows all run the same way.
        const int32_t angle = letter == 'f' ? 0 : 60 * int32_t(HexShape::Pick(cell, 2, 6));
        // The block stores the position of the piece in the list of pieces, so maps must be packed
        // again when that list changes its order.
        files.b.push_back(
            {cell.x, cell.y, choices[HexShape::Pick(cell, 3, uint32_t(choices.size()))], angle});
    }

    void AddSites()
    {
        for (size_t i = 0; i < map.sites.size(); i++)
        {
            const Vec2i cell = map.sites[i];
            const Qel::MapFile::Entry entry = {cell.x, cell.y};
            if (!map.IsLand(cell))
                Mistake("sites", i, Format("site {0} is in the water", i));
            else if (map.LetterAt(cell) != 'O')
                Mistake("sites", i,
                        Format("the land has no \"O\" for site {0} at {1}", i, PlaceInLand(cell)));
            else if (std::ranges::find(files.d, entry) != files.d.end())
                Mistake("sites", i, Format("site {0} stands on an earlier one", i));
            // Added even after a mistake, so that a later site on the same cell is still noticed
            // and places in this list match those in map.sites.
            files.d.push_back(entry);
        }
    }

    // A road is two site numbers and a text of steps, such as 0, 1, "003". The walk starts at the
    // first site, takes one neighbouring cell for each digit, and must end exactly on the second.
    void AddRoad(size_t index)
    {
        const Json road = map.roads[index];
        // A negative number turns into a huge one here, so the test against the count of sites
        // refuses it too.
        const size_t from = size_t(road[0].ToInt()), to = size_t(road[1].ToInt());
        if (from >= map.sites.size() || to >= map.sites.size() || from == to)
            return Mistake("roads", index, "a road must join two of the sites, counted from 0");
        std::vector<Vec2i> cells = {map.sites[from]};
        for (const char step : road[2].ToText())
        {
            if (step < '0' || step > '5')
                return Mistake("roads", index, "the steps of a road are the digits 0 to 5");
            cells.push_back(Qel::HexCube::GetPoint(cells.back(), Qel::HexDirectionRow(step - '0')));
        }
        if (cells.back() != map.sites[to])
            return Mistake("roads", index,
                           Format("the road from site {0} ends at {1},{2}, not at site {3}", from,
                                  cells.back().x, cells.back().y, to));
        // Looks only at the cells between the two ends, which may include another site. Two sites
        // wrongly placed on one cell, with no steps between them, leave a single cell; without the
        // test for fewer than 2, the count would wrap round.
        for (const Vec2i cell : std::span(cells).subspan(1, cells.size() < 2 ? 0 : cells.size() - 2))
            if (const char letter = map.LetterAt(cell); letter != '#' && letter != 'O')
                return Mistake("roads", index,
                               Format("the land has no \"#\" for the road at {0}", PlaceInLand(cell)));
        // Each road is stored in both directions, one after the other: in a sound map, road i has
        // the entries 2i and 2i + 1.
        files.r.push_back(Qel::MapFile::FromCells(cells));
        std::ranges::reverse(cells);
        files.r.push_back(Qel::MapFile::FromCells(cells));
    }

    void AddAreas()
    {
        // With a margin, since the window starts at an even column.
        Qel::Framework::Scripts::MapData::Hotmap partition({}, {2 * map.half.x + 4, 2 * map.half.y + 4});
        partition.BindCan([this](Vec2i cell) { return map.IsLand(cell); });
        // Cells and sites must be known before Run, and SetAreas reads the result of Run.
        for (const Vec2i cell : map.sites)
            partition.Append(cell);
        partition.Run();
        files.SetAreas(partition, [this](Vec2i cell) { return map.LetterAt(cell) == '#'; });
    }

    void AddAssets()
    {
        // The server shows the blocks round the view. At this size they hold the whole map, wherever that is.
        const Json terrain = Json::Object({{"x", int32_t(std::ceil(0.75 * double(map.land[0].size())))},
                                           {"y", int32_t(std::ceil(0.866 * double(map.land.size())))},
                                           {"xg", map.half.x + 1},
                                           {"zg", map.half.y + 1}});
        for (auto& [suffix, bytes] : files.Write())
        {
            const std::string name = Format("Maps/{0}-{1}", map.id, suffix);
            file.Add(AssetKind::Text, name, std::move(bytes));
            terrain.Set(Format("{0}Resource", suffix), name);
        }
        const Json object =
            Json::Object({{"template", "Terrains/Grid"},
                          {"components", Json::Array({Json::Object({{"GridTerrain", terrain}})})}});
        file.Add(AssetKind::Template, Format("Terrains/{0}", map.id), object.WritePretty());
    }

    SourceFile& file;
    FileContext& context;
    const Json json;
    const Json pieces;
    CampaignMap map;
    Qel::MapFiles files;
    bool isSound = true;
};

}

std::vector<const FieldTable*> MapTables()
{
    return {&CampaignMap::Fields()};
}

// Map n becomes its eight files "Maps/n-b" ... and the template "Terrains/n".
void PackMaps(SourceFile& file)
{
    FileContext context(file);
    const Json& maps = context.Document();
    if (maps.IsMissing())
        return;
    if (!maps.IsArray())
        return file.Mistake("must be a list of maps");
    const Json pieces = file.ReadOther(pieceList)["components"][0]["BuildData"]["bList"];
    // Asked once here; otherwise every land cell of every map would be reported as having no
    // piece.
    if (pieces.Count() == 0)
        return file.Mistake(Format("needs the pieces that {0} lists", pieceList));
    // Each map has its own packer, so a mistake in one does not keep the others from being packed.
    for (size_t i = 0; i < maps.Count(); i++)
        MapPacker(file, context, maps[i], pieces).Pack();
}
