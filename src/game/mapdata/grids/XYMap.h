#pragma once

#include "engine/base/maths/Rounding.h"
#include "engine/base/maths/Vectors.h"

#include <memory>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

namespace Framework::Scripts::MapData {

// What both grids share: their size, and cells by point. With `center`, the point (0, 0) is the middle of the
// grid. Any access outside it throws std::out_of_range; In is the test to make first.
template <class Grid, class T>
class XYGrid
{
public:
    XYGrid(int32_t x, int32_t y) : x(x), y(y) {}

    bool In(int32_t i, int32_t j) const { return i >= 0 && i < x && j >= 0 && j < y; }
    bool In(Vec2i point, bool center) const { return In(Index(point, center).x, Index(point, center).y); }

    // Makes the storage of the cell when it has none yet.
    T& Get(int32_t i, int32_t j) { return static_cast<Grid&>(*this).Make(Checked({i, j})); }
    T& Get(Vec2i point, bool center) { return Get(Index(point, center).x, Index(point, center).y); }
    void Set(int32_t i, int32_t j, T value) { Get(i, j) = std::move(value); }
    void Set(Vec2i point, T value, bool center) { Get(point, center) = std::move(value); }

    // None while the cell has no storage, or holds an empty pointer, handle, optional or text.
    const T* Find(Vec2i point, bool center) const
    {
        const T* cell = static_cast<const Grid&>(*this).Stored(Checked(Index(point, center)));
        return cell && IsSomething(*cell) ? cell : nullptr;
    }
    bool Has(int32_t i, int32_t j) const { return Has(Vec2i{i, j}, false); }
    bool Has(Vec2i point, bool center) const { return Find(point, center) != nullptr; }

    // From a centred coordinate to an index, and back.
    int32_t GetX(int32_t f) const { return f + x / 2; }
    int32_t GetY(int32_t f) const { return f + y / 2; }
    int32_t GetX(float f) const { return TruncToInt32(RoundAway(static_cast<float>(x / 2) + f)); }
    int32_t GetY(float f) const { return TruncToInt32(RoundAway(static_cast<float>(y / 2) + f)); }
    int32_t GetRealX(int32_t f) const { return f - x / 2; }
    int32_t GetRealY(int32_t f) const { return f - y / 2; }
    Vec2i GetKey(int32_t i, int32_t j, bool center) const
    {
        return center ? Vec2i{GetRealX(i), GetRealY(j)} : Vec2i{i, j};
    }

    // Calls visit(point, value) for each cell that it Has, column by column.
    template <class Visit>
    void ForEach(Visit visit, bool center) const
    {
        for (int32_t i = 0; i < x; ++i)
            for (int32_t j = 0; j < y; ++j)
                if (const T* cell = Find({i, j}, false))
                    visit(GetKey(i, j, center), *cell);
    }

    int32_t Width() const { return x; }
    int32_t Height() const { return y; }

private:
    Vec2i Index(Vec2i point, bool center) const
    {
        return center ? Vec2i{GetX(point.x), GetY(point.y)} : point;
    }

    Vec2i Checked(Vec2i index) const
    {
        if (!In(index.x, index.y))
            throw std::out_of_range("The cell lies outside the grid");
        return index;
    }

    static bool IsSomething(const T& cell)
    {
        if constexpr (std::is_same_v<T, std::string>)
            return !cell.empty();
        else if constexpr (requires {
                               *cell;
                               static_cast<bool>(cell);
                           })
            return static_cast<bool>(cell);
        else
            return true;
    }

    int32_t x;
    int32_t y;
};

// A value for each cell. A column gets its storage when it is first used.
template <class T>
class XYMap : public XYGrid<XYMap<T>, T>
{
public:
    XYMap() : XYMap(0, 0) {}
    XYMap(int32_t x, int32_t y) : XYGrid<XYMap, T>(x, y), columns(x) {}

private:
    friend XYGrid<XYMap, T>;

    T& Make(Vec2i index)
    {
        std::unique_ptr<T[]>& column = columns[index.x];
        if (!column)
            column = std::make_unique<T[]>(this->Height());
        return column[index.y];
    }
    const T* Stored(Vec2i index) const { return columns[index.x] ? &columns[index.x][index.y] : nullptr; }

    std::vector<std::unique_ptr<T[]>> columns;
};

// The same for a large grid that is mostly empty: it is stored in tiles of `multiple` x `multiple` cells.
template <class T>
class XYBigMap : public XYGrid<XYBigMap<T>, T>
{
public:
    XYBigMap(int32_t x, int32_t y, int32_t multiple) : XYGrid<XYBigMap, T>(x, y), multiple(multiple)
    {
        if (multiple < 1)
            throw std::logic_error("A tile needs at least one cell");
    }

    // The tile of a cell, and the cell's index in it.
    XYMap<T>& GetMap(int32_t i, int32_t j)
    {
        return tiles.try_emplace({i / multiple, j / multiple}, multiple, multiple).first->second;
    }
    Vec2i MakeMapKey(int32_t i, int32_t j) const { return {i % multiple, j % multiple}; }

private:
    friend XYGrid<XYBigMap, T>;

    T& Make(Vec2i index) { return GetMap(index.x, index.y).Get(MakeMapKey(index.x, index.y), false); }
    const T* Stored(Vec2i index) const
    {
        const auto tile = tiles.find({index.x / multiple, index.y / multiple});
        return tile == tiles.end() ? nullptr : tile->second.Find(MakeMapKey(index.x, index.y), false);
    }

    int32_t multiple;
    std::unordered_map<Vec2i, XYMap<T>> tiles;
};

// Values by number. A missing one throws std::out_of_range.
template <class T>
class ObjMap
{
public:
    const T& Get(int32_t key) const { return map.at(key); }
    const T& operator[](int32_t key) const { return Get(key); }
    void Set(int32_t key, T value) { map.insert_or_assign(key, std::move(value)); }

private:
    std::unordered_map<int32_t, T> map;
};

}
