#pragma once

#include "engine/base/Result.h"
#include "engine/base/text/Format.h"

#include <algorithm>
#include <string>
#include <vector>

namespace Qel::MapData::Strategy {

// The rows of one design table in their order. Tables are short, so lookups scan; the first match counts.
template <class Row>
class DesignTable
{
public:
    explicit DesignTable(std::string_view name) : name(name) {}

    std::string_view Name() const { return name; }
    const std::vector<Row>& Rows() const { return rows; }
    void Install(std::vector<Row> loaded) { rows = std::move(loaded); }

    // Null for an unknown id or key.
    const Row* Find(int32_t id) const { return FindBy(id, &Row::Id); }
    const Row* Find(std::string_view key) const { return FindBy(key, &Row::Key); }
    // Throws DataError for an unknown id or key.
    const Row& Get(int32_t id) const { return Found(Find(id), id); }
    const Row& Get(std::string_view key) const { return Found(Find(key), key); }

private:
    const Row* FindBy(const auto& wanted, auto member) const
    {
        const auto found = std::ranges::find(rows, wanted, member);
        return found == rows.end() ? nullptr : &*found;
    }
    const Row& Found(const Row* row, const auto& wanted) const
    {
        if (!row)
            throw DataError(Format("the table {0} has no row {1}", name, wanted));
        return *row;
    }

    std::string_view name;
    std::vector<Row> rows;
};

}
