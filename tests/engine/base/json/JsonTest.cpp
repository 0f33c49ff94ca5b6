/*
 * Pins down how Json values behave, from single scalars up to whole documents. Arrays and objects
 * are handles on shared nodes: an edit through one handle is seen through the others, until Clone
 * makes a separate tree or Freeze stops edits. Refused edits return a missing value or false and
 * leave a log line. The later tests send text and bytes through Parse, Write and JsonBinary, first
 * with exact expectations and then with randomly damaged input.
 */
#include "engine/base/json/Json.h"

#include "engine/base/Log.h"
#include "engine/base/json/JsonPlaces.h"
#include "engine/base/maths/Random.h"

#include <gtest/gtest.h>
#include <thread>
#include <vector>

// Each row gives one value and what the four readers make of it. Fractions are cut towards zero,
// so -2.9 gives -2, and whole numbers beyond 32 bits, such as 1e300 or 2^40, give 0. A text that
// holds a number is read as that number, so "3.7" gives 3 and 3.7. "False" counts as false, while
// another word such as "abc" counts as true.
TEST(Json, ReadsScalarsInEveryForm)
{
    struct Case
    {
        Json value;
        int32_t whole;
        double number;
        const char* text;
        bool truth;
    };
    const Case cases[] = {
        {Json(), 0, 0, "", false},
        {nullptr, 0, 0, "", false},
        {true, 1, 1, "true", true},
        {-3, -3, -3, "-3", true},
        {0, 0, 0, "0", false},
        {-2.9, -2, -2.9, "-2.9", true},
        {0.5f, 0, 0.5, "0.5", true},
        {1e300, 0, 1e300, "1e+300", true},
        {int64_t{1} << 40, 0, 0x1p40, "1099511627776", true},
        {"3", 3, 3, "3", true},
        {"3.7", 3, 3.7, "3.7", true},
        {"", 0, 0, "", false},
        {"False", 0, 0, "False", false},
        {"abc", 0, 0, "abc", true},
        {Json::Object(), 0, 0, "", false},
        {Json::Array({7}), 0, 0, "", false},
    };
    for (const Case& each : cases)
    {
        // Names the failing row, since the checks below look alike for each value.
        SCOPED_TRACE(each.value.Write());
        EXPECT_EQ(each.value.ToInt(), each.whole);
        EXPECT_EQ(each.value.ToNumber(), each.number);
        EXPECT_EQ(each.value.ToText(), each.text);
        EXPECT_EQ(each.value.ToBool(), each.truth);
    }
    // As a double, 0.1f is 0.10000000149..., so the text must come from the float's own precision.
    EXPECT_EQ(Json(0.1f).ToText(), "0.1");
}

TEST(Json, AnEditIsSeenByAllHolders)
{
    const Json state = Json::Object({{"unit", Json::Object({{"health", 10}})}, {"name", "x"}});
    const Json unit = state["unit"];
    // Taken before the edits, so that it still shows health 10 when the shared tree shows 7.
    const Json clone = state.Clone();
    unit.Set("health", 7);
    // Set returns a handle on the stored node, so the Append reaches the list inside the tree and
    // not a copy.
    unit.Set("list", Json::Array()).Append(nullptr);
    EXPECT_EQ(state.Write(), R"({"unit":{"health":7,"list":[null]},"name":"x"})");
    EXPECT_EQ(clone.Write(), R"({"unit":{"health":10},"name":"x"})");
    EXPECT_TRUE(state["unit"].IsSameNode(unit));
    // The clone's unit is a different node, and nodes are equal only to themselves.
    EXPECT_FALSE(clone["unit"] == unit);
}

TEST(Json, ObjectsKeepTheirOrder)
{
    const Json object = Json::Object();
    for (int i = 0; i < 100; i++)
        object.Set("m" + std::to_string(i), i);
    // A known name keeps its place and only gets a new value.
    object.Set("m50", "replaced");
    EXPECT_TRUE(object.Remove("m10"));
    EXPECT_FALSE(object.Remove("m10"));
    EXPECT_EQ(object.Count(), 99u);
    // Removing m10 moved the members behind it down by one, so m50 went from index 50 to 49.
    EXPECT_EQ(object.NameAt(49), "m50");
    EXPECT_EQ(object.At(49).ToText(), "replaced");
    EXPECT_EQ(object["m99"].ToInt(), 99);
    EXPECT_FALSE(object.Has("m10"));

    // The same name is set twice, yet both calls add a member: 99 + 2 = 101. The last one ends up
    // with a name that is not empty.
    object.Set("", 1);
    object.Set("", 2);
    EXPECT_EQ(object.Count(), 101u);
    EXPECT_FALSE(object.NameAt(100).empty());
}

TEST(Json, ArraysAreEditedByIndexAndValue)
{
    const Json array = Json::Array({1, "a", nullptr, 1.0, 2});
    // Takes the last element equal to 1, which is the 1.0 at index 3, since numbers compare by
    // value. The 1 at index 0 stays.
    EXPECT_TRUE(array.RemoveLast(1));
    EXPECT_FALSE(array.RemoveLast("b"));
    array.SetAt(0, nullptr);
    // An index past the end appends, without filling the gap up to 9. The array is now
    // [null,"a",null,2,"end"].
    array.SetAt(9, "end");
    EXPECT_TRUE(array.RemoveAt(1));
    // Four elements are left after the removal above, so 4 is the first index out of range.
    EXPECT_FALSE(array.RemoveAt(4));
    EXPECT_EQ(array.Write(), R"([null,null,2,"end"])");
    EXPECT_TRUE(array.At(4).IsMissing());
    EXPECT_TRUE(array[-1].IsMissing());
    array.Clear();
    EXPECT_EQ(array.Count(), 0u);
}

TEST(Json, MissingCanBeAskedFurtherAndIsNotNull)
{
    const Json state = Json::Object({{"none", nullptr}, {"list", Json::Array({5})}});
    // Asking a missing value for a member or an index gives a missing value again, so a long path
    // needs no check at each step.
    EXPECT_TRUE(state["x"]["y"][3].IsMissing());
    // Missing and null compare equal. Only IsMissing tells them apart.
    EXPECT_EQ(state["x"], state["none"]);

    // Storing a missing value adds no member, not even one that holds null.
    state.Set("copied", state["x"]);
    EXPECT_FALSE(state.Has("copied"));
    EXPECT_EQ(state.Write(), R"({"none":null,"list":[5]})");
}

TEST(Json, ComparesScalarsByValueAndNodesByIdentity)
{
    EXPECT_EQ(Json(1), Json(1.0));
    EXPECT_FALSE(Json(1) == Json("1"));
    // As a double, 2^53 + 1 would round to 2^53 and seem equal, so the comparison must not simply
    // convert the integer.
    EXPECT_FALSE(Json((int64_t{1} << 53) + 1) == Json(0x1p53));
    EXPECT_EQ(Json("a"), Json("a"));
    EXPECT_FALSE(Json(true) == Json(1));
    // Two empty arrays are two nodes, and their content is not compared.
    EXPECT_FALSE(Json::Array() == Json::Array());
}

TEST(Json, WrongEditsChangeNothingAndAreLogged)
{
    const Json table = Json::Object({{"row", Json::Object({{"a", 1}})}, {"list", Json::Array({1})}});
    // Freezing the root covers the nodes below it too: the edits to row and list are refused like
    // the Clear of the table itself.
    table.Freeze();
    const Json live = Json::Object();
    const Json child = live.Set("child", Json::Array());

    // Must exist before the wrong edits, because the counts below rely on the lines it collects.
    const Log::Capture log;
    EXPECT_TRUE(table["row"].Set("a", 2).IsMissing());
    EXPECT_FALSE(table["row"].Remove("a"));
    EXPECT_TRUE(table["list"].Append(2).IsMissing());
    table.Clear();
    EXPECT_EQ(table.Write(), R"({"row":{"a":1},"list":[1]})");
    EXPECT_EQ(log.Count("frozen"), 4u);

    // A frozen tree may be placed inside one that can still be edited. This logs nothing.
    child.Append(table);
    // live already holds child, so this would close a circle.
    EXPECT_TRUE(child.Append(live).IsMissing());
    // Here the circle is hidden one level down, in a new array that holds child. The check has to
    // look inside what is added.
    EXPECT_TRUE(child.Append(Json::Array({child})).IsMissing());
    EXPECT_EQ(log.Count("hold itself"), 2u);
    EXPECT_TRUE(Json(5).Set("a", 1).IsMissing());
    // Four frozen edits, two circles and one Set on a number make 7.
    EXPECT_EQ(log.Lines().size(), 7u);

    // A clone of a frozen tree can be edited again.
    const Json clone = table.Clone();
    clone["row"].Set("a", 3);
    EXPECT_EQ(clone["row"]["a"].ToInt(), 3);
}

TEST(Json, FrozenTreesAreReadOnManyThreads)
{
    const Json table = Json::Object({{"rows", Json::Array({Json::Object({{"name", "a longer text"}})})}});
    // Frozen before the first thread starts. Each thread then reads through its own copy of the
    // handle.
    table.Freeze();
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; i++)
        threads.emplace_back([table] {
            // A failed ASSERT_EQ leaves only this lambda, so the other threads go on and are still
            // joined.
            for (int turn = 0; turn < 10'000; turn++)
                ASSERT_EQ(table["rows"][0]["name"].TextView(), "a longer text");
        });
    for (std::thread& thread : threads)
        thread.join();
}

// Builds a million levels, objects and arrays in turn, and lets them go at the end of the scope.
// One nested destructor call per level would exhaust the stack.
TEST(Json, DeepNestingIsFreedWithoutRecursion)
{
    Json value;
    for (int i = 0; i < 1'000'000; i++)
        value = i % 2 ? Json::Array({std::move(value)}) : Json::Object({{"a", std::move(value)}});
}

// The rows also fix the less obvious choices: the ends of the int64 range stay exact, half a
// surrogate pair or a stray byte becomes U+FFFD, and a repeated name keeps its first place but
// takes its last value.
TEST(Json, ParsesAndWrites)
{
    // What is read, and how it is written again.
    const std::pair<const char*, const char*> cases[] = {
        {R"( { "a" : [ 1 , -2.50 , true , null ] , "b" : { } } )", R"({"a":[1,-2.5,true,null],"b":{}})"},
        {"9223372036854775807", "9223372036854775807"},
        {"-9223372036854775808", "-9223372036854775808"},
        {"1.0e2", "100"},
        {R"("\"\\\/\b\f\n\r\t\u0001\u516d\ud83d\ude00")", "\"\\\"\\\\/\\b\\f\\n\\r\\t\\u0001六\U0001F600\""},
        {R"("\ud83dx\ude00\ud83d\u0041")", "\"\uFFFDx\uFFFD\uFFFDA\""},
        {"\"a\xff\"", "\"a\uFFFD\""},
        {R"({"a":1,"b":2,"a":3})", R"({"a":3,"b":2})"},
        {R"({"":1})", R"({"":1})"},
    };
    for (const auto& [text, written] : cases)
    {
        const Result<Json> parsed = Json::Parse(text);
        ASSERT_TRUE(parsed) << text << ": " << parsed.ErrorText();
        EXPECT_EQ(parsed->Write(), written);
    }
    // Empty arrays and objects stay on one line, and the text ends with a line break.
    EXPECT_EQ(Json::Parse(R"({"a":[1,{}],"b":[]})")->WritePretty(),
              "{\n    \"a\": [\n        1,\n        {}\n    ],\n    \"b\": []\n}\n");
    // The whole value of a token member is masked at each depth, even when it is an array.
    EXPECT_EQ(Json::Parse(R"({"token":"secret","in":{"token":[1]}})")->MaskedText(),
              R"({"token":"","in":{"token":""}})");
}

// Columns count code points, not bytes: in the second row the three bytes of 六 count once, so the
// bad word starts at column 8. A broken number is reported where it starts. The row of brackets
// shows that 200 levels are accepted and the 201st is refused.
TEST(Json, TellsWhereATextIsBroken)
{
    const std::pair<std::string, const char*> cases[] = {
        {"", "line 1, column 1: the text ends too early"},
        {"{\n  \"六\": tru\n}", "line 2, column 8: a value is expected"},
        {"[1,]", "line 1, column 4: a value is expected"},
        {"[1 2]", "line 1, column 4: \",\" or \"]\" is expected"},
        {"{\"a\" 1}", "line 1, column 6: \":\" is expected"},
        {"{a:1}", "line 1, column 2: a name in quotes is expected"},
        {"\"ab", "line 1, column 4: a text has no end"},
        {"\"\\x\"", "line 1, column 3: an unknown escape"},
        {"\"\\u12g4\"", "line 1, column 3: four hex digits are expected"},
        {"01", "line 1, column 1: a number starts with 0"},
        {"1.", "line 1, column 1: digits are missing after the point"},
        {"1 1", "line 1, column 3: text after the end"},
        {std::string(100'000, '['), "line 1, column 201: nested too deep"},
    };
    for (const auto& [text, error] : cases)
    {
        const Result<Json> parsed = Json::Parse(text);
        ASSERT_FALSE(parsed) << text;
        EXPECT_EQ(parsed.ErrorText(), error);
        EXPECT_TRUE(Json::ParseOrMissing(text).IsMissing());
    }
}

TEST(Json, KeepsLinesOnRequest)
{
    // The lines are kept beside the document and are looked up by node and index. An index past
    // the end, or a node that was not parsed with these places, gives 0.
    JsonPlaces places;
    const Json root = *Json::Parse("{\n\"a\": 1,\n\n\"list\": [1,\n2]}", &places);
    EXPECT_EQ(places.LineOf(root, 0), 2);
    EXPECT_EQ(places.LineOf(root, 1), 4);
    EXPECT_EQ(places.LineOf(root["list"], 0), 4);
    EXPECT_EQ(places.LineOf(root["list"], 1), 5);
    EXPECT_EQ(places.LineOf(root, 2), 0);
    EXPECT_EQ(places.LineOf(Json::Array({1}), 0), 0);
}

TEST(Json, SurvivesMutatedTexts)
{
    const std::string whole =
        R"({"a":[1,-2.5e3,true,null,"x\u516d\n"],"b":{"c":{},"d":"六"},"e":12345678901234})";
    const std::string binary = JsonBinary::Write(*Json::Parse(whole));
    // A fixed seed makes a failing run repeatable.
    SeededRandom random(7);
    // Works on its own copy of the text but shares the generator, so each call goes on with the
    // sequence.
    const auto mutated = [&random](std::string text) {
        // The upper bound is excluded, so 1 to 3 bytes change. About half of them become
        // characters that matter to JSON, which reaches deeper into the parser than random bytes
        // would.
        for (int change = random.Next(1, 4); change > 0; change--)
            text[static_cast<size_t>(random.Next(static_cast<int32_t>(text.size())))] =
                random.Next(2) ? "{}[]\",:\\u0e-."[random.Next(13)] : static_cast<char>(random.Next(256));
        return text;
    };
    int accepted = 0;
    for (int i = 0; i < 50'000; i++)
    {
        // A damaged text may be refused. If it is accepted, its written form must parse again and
        // come out unchanged.
        if (const Result<Json> parsed = Json::Parse(mutated(whole)))
        {
            accepted++;
            const std::string written = parsed->Write();
            const Result<Json> again = Json::Parse(written);
            ASSERT_TRUE(again) << written;
            ASSERT_EQ(again->Write(), written);
        }
        if (const Result<Json> read = JsonBinary::Read(mutated(binary)))
            ASSERT_TRUE(JsonBinary::Read(JsonBinary::Write(*read)));
    }
    // Keeps the loop from passing merely because nearly everything was refused.
    EXPECT_GT(accepted, 1000);
}

TEST(Json, BinaryForm)
{
    using namespace std::string_literals;
    const Json document = Json::Object({{"k", Json::Array({nullptr, true, 2, "ab"})}});
    // The s suffix keeps the zero bytes, at which a plain C string would end. "ab" is joined on
    // separately because \x02ab would be read as a single hex escape.
    const std::string bytes =
        "\x02\x01\0\0\0\x01k\x01\x04\0\0\0\x05\x06\x01\x04\0\0\0\0\0\0\0\x40\x03\x02"s + "ab";
    EXPECT_EQ(JsonBinary::Write(document), bytes);
    EXPECT_EQ(JsonBinary::Read(bytes)->Write(), document.Write());
    // Every shorter beginning of the bytes must be refused, wherever the cut falls.
    for (size_t size = 0; size < bytes.size(); size++)
        EXPECT_FALSE(JsonBinary::Read(std::string_view(bytes).substr(0, size))) << size;

    const Json longText = std::string(300, 'x');
    // The length is written in groups of seven bits, lowest first, with the high bit set while
    // more follow: 300 = 44 + 2 * 128 gives ac 02.
    EXPECT_EQ(JsonBinary::Write(longText).substr(0, 3), "\x03\xac\x02");
    EXPECT_EQ(*JsonBinary::Read(JsonBinary::Write(longText)), longText);
    // Both inputs claim far more content than the bytes that follow, so the claimed size has to be
    // checked against what is left.
    EXPECT_FALSE(JsonBinary::Read("\x03\xff\xff\xff\xff\xff\xff\x01"));
    EXPECT_FALSE(JsonBinary::Read("\x01\xff\xff\xff\x7f"s));
}
