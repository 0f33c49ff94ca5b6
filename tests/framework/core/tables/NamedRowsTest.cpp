/*
 * Turns rows written with names into positional ones. The constructors of the two structs tell the
 * order of the slots as they read, and Positional lays the same value out in that order, nested
 * rows included.
 */
#include "framework/core/tables/NamedRows.h"

#include "engine/base/json/Json.h"
#include "framework/core/tables/RowReader.h"
#include "tools/packer/TableValue.h"

#include <gmock/gmock.h>

namespace {

struct NamedPrice
{
    explicit NamedPrice(const Value& cells)
    {
        Qel::RowReader row(cells);
        row.Text("coin");
        row.Integer("amount");
    }
};

struct NamedWare
{
    explicit NamedWare(const Value& cells)
    {
        Qel::RowReader row(cells);
        row.Integer("id");
        row.Boolean("rare");
        row.List<NamedPrice>("prices");
        if (row.HasMore())
            row.Text("note");
    }
};

std::string PackedWare(std::string_view text)
{
    const Value authored = TableValue(*Json::Parse(text));
    // Has to exist before the ware is read: without it the reader refuses a named row, as the last
    // test shows.
    Qel::NamedRows names;
    const NamedWare ware(authored);
    return names.Positional(authored).MaskedText();
}

}

TEST(NamedRows, BecomePositionalWithDefaults)
{
    EXPECT_EQ(PackedWare(R"({"prices": [{"amount": 5}, ["gem", 2], {}], "id": 7})"),
              R"([7,false,[["",5],["gem",2],["",0]]])");
    // Slots before the note that were not given are filled by kind: 0, false and null for the
    // list.
    EXPECT_EQ(PackedWare(R"({"note": "old"})"), R"([0,false,null,"old"])");
}

TEST(NamedRows, RefuseANameThatIsNoSlot)
{
    EXPECT_THAT([] { PackedWare(R"({"prices": [{"amuont": 5}]})"); },
                testing::ThrowsMessage<DataError>(testing::HasSubstr(R"(the nearest is "amount")")));
    // The game itself takes positional rows only.
    EXPECT_THROW(NamedWare(TableValue(*Json::Parse(R"({"id": 7})"))), DataError);
}
