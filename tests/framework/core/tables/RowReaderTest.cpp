/*
 * Checks which cells a typed slot accepts and what it makes of them. Problem puts one cell into a
 * row, runs one read on it and gives back the error text, or an empty text when the cell was
 * accepted. A table runs it with a good and a bad cell for the kinds of slots. The last test reads
 * one longer row, where each read moves on to the next slot.
 */
#include "framework/core/tables/RowReader.h"

#include "tests/support/Rows.h"

#include <gmock/gmock.h>

using namespace Qel;
using testing::ElementsAre;

namespace {

// What a read says about a row with this one cell.
template <class Read>
std::string Problem(std::string_view cell, Read read)
{
    const Value cells = Rows("[" + std::string(cell) + "]");
    RowReader row(cells);
    try
    {
        read(row);
    }
    catch (const DataError& error)
    {
        return error.what();
    }
    return "";
}

}

TEST(RowReader, TakesOnlyWhatEachSlotMayHold)
{
    const auto integer = [](RowReader& row) { row.Integer("A"); };
    const auto byte = [](RowReader& row) { row.Byte("A"); };
    const auto converted = [](RowReader& row) { row.ConvertedByte("A"); };
    const auto real = [](RowReader& row) { row.Float("A"); };
    const auto real32 = [](RowReader& row) { row.Float32("A"); };
    const auto boolean = [](RowReader& row) { row.Boolean("A"); };
    const auto text = [](RowReader& row) { row.Text("A"); };
    const auto array = [](RowReader& row) { row.Array("A"); };
    const auto list = [](RowReader& row) { row.List<int32_t>("A"); };
    // The pairs mark where similar reads differ: Byte refuses the 7.0 that ConvertedByte takes,
    // Integer takes a null that Byte refuses, and Float32 refuses the whole number 3 that Float
    // takes.
    const struct
    {
        // A plain pointer is enough, as the lambdas above capture nothing.
        void (*read)(RowReader&);
        const char* good;
        const char* bad;
    } cases[] = {
        {integer, "-70000", "3000000000"},
        {integer, "2.5", "\"5\""},
        {integer, "null", "true"},
        {byte, "255", "256"},
        {byte, "0", "null"},
        {byte, "7", "7.0"},
        {converted, "7.0", "-1"},
        {converted, "null", "\"7\""},
        {real, "3", "\"3\""},
        {real, "null", "true"},
        {real32, "3.0", "3"},
        {real32, "0.1", "null"},
        {boolean, "2", "\"True\""},
        {boolean, "null", "[]"},
        {text, "null", "5"},
        {array, "null", "5"},
        {list, "null", "5"},
        {list, "[1, null]", "[1, \"2\"]"},
    };
    for (const auto& [read, good, bad] : cases)
    {
        EXPECT_EQ(Problem(good, read), "");
        EXPECT_THAT(Problem(bad, read), testing::StartsWith("slot 0 A: ")) << bad;
    }
    // Double precision is not single precision.
    const Value wide = ValueArray{0.5};
    EXPECT_THROW(RowReader(wide).Float32("A"), DataError);
}

TEST(RowReader, ReadsSlotsInOrder)
{
    const Value cells = Rows(R"([2.5, 3.5, 300, null, 12, [4, 2.0], "a"])");
    RowReader row(cells);
    EXPECT_EQ(row.Integer("A"), 2);
    // Halves go to the even neighbour: 2.5 became 2, and 3.5 becomes 4.
    EXPECT_EQ(row.Integer("B"), 4);
    // Code keeps the low byte, here 44, where Byte would refuse the number.
    EXPECT_EQ(row.Code<uint8_t>("C"), 300 - 256);
    EXPECT_EQ(row.Text("D"), "");
    // AnyText writes the number as text; Text would refuse it.
    EXPECT_EQ(row.AnyText("E"), "12");
    EXPECT_THAT(row.List<int32_t>("F"), ElementsAre(4, 2));
    EXPECT_EQ(row.Text("G"), "a");
    try
    {
        row.Integer("H");
        ADD_FAILURE();
    }
    catch (const DataError& error)
    {
        EXPECT_STREQ(error.what(), "slot 7 H: the row ends before it");
    }
}
