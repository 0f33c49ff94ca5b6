#pragma once

#include "engine/base/Result.h"
#include "engine/base/maths/Vectors.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class TextAsset;

// The form that all eight files of a map share: a MessagePack list of integer lists, which from 64 bytes on
// is one LZ4 block inside an extension value. Cells are offset pairs, with (0, 0) in the middle of the map.
namespace Qel::MapFile {

using Entry = std::vector<int32_t>;
using Entries = std::vector<Entry>;
using CellLists = std::vector<std::vector<Vec2i>>;

std::string Write(const Entries& entries);
// Errors begin with the name of the file.
Result<Entries> Read(std::string_view name, std::string_view bytes);

Entry FromCells(std::span<const Vec2i> cells);
Entries FromCells(const CellLists& lists);

// The readers of the battlefield. They throw DataError, with the name of the file, when it is missing or
// damaged.

using IsInGrid = std::function<bool(Vec2i cell)>;

// Each entry as pairs; an odd last number is ignored. Entries with fewer cells than `least` are refused.
CellLists ReadCells(const TextAsset* file, size_t least = 0, const IsInGrid& isInGrid = {});

// An entry of "b" or "i".
struct Piece
{
    Vec2i cell;
    int32_t index = 0; // in the map's list of templates
    int32_t angle = 0; // yaw in degrees
};
std::vector<Piece> ReadPieces(const TextAsset* file, size_t templateCount, const IsInGrid& isInGrid = {});

}
