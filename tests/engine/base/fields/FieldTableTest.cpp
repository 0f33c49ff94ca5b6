/*
 * Maps structs to JSON and back through tables of named fields. Part, Base and Thing give their
 * tables from Fields(), and Thing takes in that of Base. Read fills an object from parsed JSON and
 * reports mistakes to a FieldContext, Write makes JSON again, and Copy goes from object to object.
 * For line numbers, the JsonPlaces of a FileContext must be filled while the text is parsed.
 */
#include "engine/base/fields/FieldTable.h"

#include "engine/base/Log.h"
#include "engine/base/json/JsonPlaces.h"
#include "engine/base/maths/Color.h"

#include <gmock/gmock.h>

namespace {

enum class Shape
{
    Round,
    Square
};

// The argument only selects the overload by its type, its value isn't used; the numbers must match
// those of the enum.
std::span<const EnumName> NamesOf(Shape)
{
    static constexpr EnumName names[] = {{0, "Round"}, {1, "Square"}};
    return names;
}

struct Part
{
    int32_t size = 1;

    static const FieldTable& Fields()
    {
        // Built at the first call and shared by all later ones.
        static const FieldTable table =
            FieldTable::Of<Part>("Part").Add("size", &Part::size, "How large the part is, in cells");
        return table;
    }
};

struct Base
{
    std::string name = "unnamed";

    static const FieldTable& Fields()
    {
        static const FieldTable table =
            FieldTable::Of<Base>("Base").Add("name", &Base::name, "What players read");
        return table;
    }
};

// The base does not stand first in memory.
struct Head
{
    virtual ~Head() = default;
    int64_t id = 0;
};

// Base lies behind Head, so its name can only be reached from the start of a Thing by adding the
// offset of Base.
struct Thing : Head, Base
{
    bool open = false;
    uint8_t level = 1;
    double factor = 1;
    Vec2i cell;
    Color colour;
    Shape shape = Shape::Round;
    std::vector<Part> parts;
    Json extra;

    static const FieldTable& Fields()
    {
        static const FieldTable table =
            FieldTable::Of<Thing>("Thing")
                .Base<::Base>()
                .Add("id", &Thing::id, "Its number")
                .Add("open", &Thing::open, "Whether it is open")
                .Add("level", &Thing::level, "Its level")
                .Add("factor", &Thing::factor, "What its power is multiplied with")
                .Add("cell", &Thing::cell, "Where it stands")
                .Add("colour", &Thing::colour, "Its colour")
                .Add("shape", &Thing::shape, "Its outline")
                .Add("parts", &Thing::parts, "What it is made of")
                .Add("extra", &Thing::extra, "Anything else");
        return table;
    }
};

// As the content check does it.
class FileContext : public FieldContext
{
public:
    void Report(const std::string& text) override { reports.push_back(text); }
    int LineOf(const Json& holder, size_t index) override { return places.LineOf(holder, index); }

    JsonPlaces places;
    std::vector<std::string> reports;
};

}

TEST(FieldTable, ReadsWritesAndCopies)
{
    // The id is 2^53 + 1, which a double can't hold, so it must stay an integer all the way. The
    // members stand in the order of the table, those of Base first, since the result of Write is
    // compared as text.
    const std::string text =
        R"({"name":"tower","id":9007199254740993,"open":true,"level":3,"factor":0.5,"cell":[4,-5],)"
        R"("colour":"#FF0000","shape":"Square","parts":[{"size":2},{"size":3}],"extra":{"a":[1]}})";
    FieldContext context;
    const Log::Capture log;
    Thing thing;
    Thing::Fields().Read(&thing, *Json::Parse(text), context);
    EXPECT_EQ(thing.cell, (Vec2i{4, -5}));
    EXPECT_EQ(thing.parts.at(1).size, 3);
    EXPECT_EQ(Thing::Fields().Write(&thing, context).Write(), text);

    Thing copy;
    Thing::Fields().Copy(&copy, &thing, context);
    EXPECT_EQ(Thing::Fields().Write(&copy, context).Write(), text);
    EXPECT_TRUE(log.Lines().empty());

    // Brighter than white: no text has it.
    thing.colour = {2, 0.5f, 0, 1};
    EXPECT_EQ(Thing::Fields().Write(&thing, context)["colour"].Write(), "[2,0.5,0,1]");
}

TEST(FieldTable, TellsMistakesWithTheirPlaceAndKeepsTheDefault)
{
    FileContext context;
    const Json object = *Json::Parse(R"({
        "nam": "x",
        "open": 1,
        "level": 256,
        "factor": null,
        "cell": [1, 2, 3],
        "colour": "rd",
        "shape": "Sqare",
        "parts": [
            {"size": 1},
            {"size": 2.5},
            7
        ],
        "something": 1
    })",
                                     &context.places);
    Thing thing;
    Thing::Fields().Read(&thing, object, context);
    EXPECT_THAT(context.reports,
                testing::ElementsAre("line 2: Thing.nam is no field; the nearest is \"name\"",
                                     "line 3: Thing.open must be bool, not 1",
                                     "line 4: Thing.level must be int from 0 to 255, not 256",
                                     "line 6: Thing.cell must be [int, int], not [1,2,3]",
                                     "line 7: Thing.colour must be colour, not \"rd\"",
                                     "line 8: Thing.shape can't be \"Sqare\"; the nearest name is \"Square\"",
                                     "line 11: Part.size must be int, not 2.5",
                                     "line 12: Thing.parts must be an object with the fields of Part",
                                     "line 14: Thing.something is no field"));
    EXPECT_EQ(thing.level, 1);
    EXPECT_EQ(thing.factor, 1);
    EXPECT_EQ(thing.cell, Vec2i());
    // Bad elements keep their place in the list: neither 2.5 nor 7 costs a part.
    EXPECT_EQ(thing.parts.size(), 3u);
}
