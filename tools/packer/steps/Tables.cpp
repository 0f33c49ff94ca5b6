#include "tools/packer/Steps.h"

#include "engine/base/values/MessagePack.h"
#include "framework/attributes/AttrManager.h"
#include "tools/packer/TableValue.h"

#include <algorithm>

namespace {

struct RowClass
{
    std::string_view table;
    void (*check)(const Value& row);
};

template <class Row>
constexpr void (*Check)(const Value&) = [](const Value& row) { Row made(row); };

// The tables whose rows are checked here already. What a row holds is told by the constructor of its class.
constexpr RowClass classes[] = {
    {"attr", Check<Qel::AttrInfo>}, {"attrGroup", Check<Qel::AttrGroup>}, {"buff", Check<Qel::Buff>},
    {"group", Check<Qel::Group>},   {"skill", Check<Qel::Skill>},
};

}

// Rows of values as MessagePack.
void PackTable(SourceFile& file)
{
    JsonPlaces places;
    const Json table = file.ReadJson(&places);
    if (table.IsMissing())
        return;
    if (!table.IsArray())
        return file.Mistake("a table must be a list of rows");

    std::string bytes = MessagePack::Write(TableValue(table));
    const Value rows = *MessagePack::Read(bytes);
    const auto known = std::ranges::find(classes, file.Name(), &RowClass::table);
    for (size_t i = 0; i < rows.Size(); i++)
        try
        {
            if (!rows.At(i).IsArray())
                rows.At(i).Refuse("a list of values, as rows are");
            if (known != std::end(classes))
                known->check(rows.At(i));
        }
        catch (const DataError& error)
        {
            file.Mistake("line " + std::to_string(places.LineOf(table, i)) + ": " + error.what());
        }
    file.Add(AssetKind::Text, std::move(bytes));
}
