/*
 * Finds the end of a straight jump from precomputed lists instead of stepping from cell to cell.
 * The constructor scans the states into one list per row and column. RunAhead and RunBehind look a
 * place up in a list with binarySearch, JumpAhead and JumpBehind compare a line's run with those
 * of the two lines beside it, and GetJumpPoint chooses the lists and the direction.
 */
#include "game/mapdata/grids/BLJPSGrid.h"

#include <algorithm>

namespace Qel::Pathfinding {

template <class IsOpen>
static void ScanEmptyLines(std::vector<std::vector<int32_t>>& lines, int32_t length, IsOpen isOpen)
{
    for (int32_t line = 0; line < std::ssize(lines); ++line)
    {
        std::vector<int32_t>& changes = lines[line];
        if (!changes.empty())
            continue;
        // An odd count means that the scan is inside an open run, so a place is added only where
        // that changes. With length 5 and only place 2 blocked, the list becomes 0, 2, 3, 5.
        for (int32_t place = 0; place < length; ++place)
            if (isOpen(line, place) != (changes.size() % 2 == 1))
                changes.push_back(place);
        // The length closes the list. It keeps even a wholly blocked line from being empty, so
        // front and back are valid and the line isn't scanned again.
        changes.push_back(length);
    }
}

// Whether the line exists and the place lies between its first open cell and its end.
static bool IsInSomeRun(const std::vector<std::vector<int32_t>>& lines, int32_t line, int32_t place)
{
    return line >= 0 && line < std::ssize(lines) && place >= lines[line].front() &&
           place < lines[line].back();
}

BLJPSGrid::BLJPSGrid(const States& navigable) : JPSGrid(navigable)
{
    preProcessGrid();
}

void BLJPSGrid::preProcessGrid()
{
    // An empty grid has bounds of -1, which must not become a vector's size.
    rows.assign(std::max(BoundsMaxY, 0), {});
    columns.assign(std::max(BoundsMaxX, 0), {});
    flushReProcess();
}

void BLJPSGrid::flushReProcess()
{
    ScanEmptyLines(rows, BoundsMaxX, [this](int32_t y, int32_t x) { return N(x, y, 0); });
    ScanEmptyLines(columns, BoundsMaxY, [this](int32_t x, int32_t y) { return N(x, y, 0); });
}

int32_t BLJPSGrid::binarySearch(const std::vector<int32_t>& v, int32_t val)
{
    return static_cast<int32_t>(std::ranges::upper_bound(v, val) - v.begin()) - 1;
}

Vec2i BLJPSGrid::RunAhead(const Lines& lines, int32_t line, int32_t place, int32_t length)
{
    if (line < 0 || line >= std::ssize(lines) || place >= length)
        return {length, length};
    const std::vector<int32_t>& changes = lines[line];
    // The first change beyond the place; it exists because place < length and the length ends the
    // list. An odd index closes an open run. In 0, 2, 3, 5 the open place 1 gives {1, 3} and the
    // blocked place 2 gives {3, 3}.
    const int32_t next = binarySearch(changes, place) + 1;
    if (next % 2 == 0)
        return {changes[next], changes[next]};
    return {changes[next] - 1, next + 1 < std::ssize(changes) ? changes[next + 1] : length};
}

Vec2i BLJPSGrid::RunBehind(const Lines& lines, int32_t line, int32_t place)
{
    if (!IsInSomeRun(lines, line, place))
        return {-1, -1};
    const std::vector<int32_t>& changes = lines[line];
    // In 0, 2, 3, 5 the open place 4 gives {3, 1} and the blocked place 2 gives {1, 1}.
    const int32_t run = binarySearch(changes, place);
    if (run % 2 == 1)
        return {changes[run] - 1, changes[run] - 1};
    return {changes[run], run == 0 ? -1 : changes[run - 1] - 1};
}

std::optional<int32_t> BLJPSGrid::JumpAhead(const Lines& lines, int32_t line, int32_t place, int32_t length,
                                            std::optional<int32_t> goal)
{
    const int32_t last = RunAhead(lines, line, place, length).x;
    if (goal && place <= *goal && *goal <= last)
        return goal;
    std::optional<int32_t> nearest;
    for (const int32_t side : {line + 1, line - 1})
    {
        const auto [end, reopen] = RunAhead(lines, side, place, length);
        // A jump ends one cell before a neighbouring line reopens, if this line is open that far.
        // With this line open from 0 to 8 and 0, 3, 5, 9 beside it, place 1 lands on 4. Where the
        // side is blocked at the place itself, end equals reopen and may lie one beyond last.
        if (end != length && reopen - 2 < last && (end == reopen || (end < last && reopen < length)))
            nearest = std::min(nearest.value_or(INT32_MAX), reopen - 1);
    }
    return nearest;
}

std::optional<int32_t> BLJPSGrid::JumpBehind(const Lines& lines, int32_t line, int32_t place,
                                             std::optional<int32_t> goal)
{
    const int32_t last = RunBehind(lines, line, place).x;
    if (goal && last <= *goal && *goal <= place)
        return goal;
    std::optional<int32_t> nearest;
    for (const int32_t side : {line + 1, line - 1})
    {
        const auto [end, reopen] = RunBehind(lines, side, place);
        // The mirror of JumpAhead: with the same two lines, place 7 lands on 3. Here the greater
        // place is the nearer.
        if (end != -1 && reopen + 2 > last && (end == reopen || (end > last && reopen >= 0)))
            nearest = std::max(nearest.value_or(INT32_MIN), reopen + 1);
    }
    return nearest;
}

std::optional<Vec2i> BLJPSGrid::GetJumpPoint(const JPSInterface& rules, Vec2i from, Vec2i goal, uint8_t dir,
                                             int32_t mask) const
{
    if (dir % 2 == 0 || dir > 7)
        return std::nullopt;
    const Vec2i first = Neighbour(rules, from, dir);
    if (!N(first, mask) || first.x == BoundsMaxX || first.y == BoundsMaxY)
        return std::nullopt;

    // As (place, line), so that rows and columns are handled alike.
    const bool inRow = dir == 3 || dir == 7;
    const auto turned = [&](Vec2i cell) { return inRow ? cell : Vec2i{cell.y, cell.x}; };
    const auto [place, line] = turned(first);
    const Lines& lines = inRow ? rows : columns;
    const auto goalPlace = turned(goal).y == line ? std::optional(turned(goal).x) : std::nullopt;
    const std::optional<int32_t> landing =
        dir == 3 || dir == 5 ? JumpAhead(lines, line, place, inRow ? BoundsMaxX : BoundsMaxY, goalPlace)
                             : JumpBehind(lines, line, place, goalPlace);
    return landing ? std::optional(turned({*landing, line})) : std::nullopt;
}

}
