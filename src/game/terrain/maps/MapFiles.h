#pragma once

#include "game/terrain/maps/MapFile.h"

#include <array>
#include <functional>

namespace Qel {

namespace Framework::Scripts::MapData {
class Hotmap;
}

// The entries of the eight files of one map, on their way to the disk.
struct MapFiles
{
    MapFile::Entries d;  // the sites: [x, y]
    MapFile::Entries b;  // the blocks: [x, y, piece, angle]
    MapFile::Entries i;  // the items that are no sites, likewise
    MapFile::Entries r;  // the cells of each road, one entry a direction
    MapFile::Entries a;  // for each area: its site, then its road cells
    MapFile::Entries a1; // its cells, the site first
    MapFile::Entries a2; // the sites of the areas that touch it
    MapFile::Entries a3; // its edge cells

    // Fills the four area files from a partition that has run.
    void SetAreas(const Framework::Scripts::MapData::Hotmap& partition,
                  const std::function<bool(Vec2i)>& isRoad);

    struct File
    {
        std::string_view suffix;
        std::string bytes;
    };
    std::array<File, 8> Write() const;
};

}
