/*
 * Turns a finished partition into the four area lists, and packs all eight lists into bytes beside
 * their suffixes.
 */
#include "game/terrain/maps/MapFiles.h"

#include "game/terrain/areas/Hotmap.h"

#include <algorithm>

namespace Qel {

void MapFiles::SetAreas(const Framework::Scripts::MapData::Hotmap& partition,
                        const std::function<bool(Vec2i)>& isRoad)
{
    MapFile::CellLists cells, neighbours, edges;
    partition.DownloadData(cells, neighbours, edges);
    a1 = MapFile::FromCells(cells);
    a2 = MapFile::FromCells(neighbours);
    a3 = MapFile::FromCells(edges);
    // The first cell is the site and stays even off the road, so no list may be empty. a1 needs
    // the full cells and is filled before this cut.
    for (auto& area : cells)
        area.erase(std::remove_if(area.begin() + 1, area.end(), std::not_fn(isRoad)), area.end());
    a = MapFile::FromCells(cells);
}

std::array<MapFiles::File, 8> MapFiles::Write() const
{
    using MapFile::Write;
    return {{{"d", Write(d)},
             {"b", Write(b)},
             {"i", Write(i)},
             {"r", Write(r)},
             {"a", Write(a)},
             {"a1", Write(a1)},
             {"a2", Write(a2)},
             {"a3", Write(a3)}}};
}

}
