/*
 * Checks decoding by comparing one string per row. Wire packs the positions in a row,
 * Define::Parse makes a record of it under a schema, and Members picks values out by path and
 * writes them as a JSON list. Expect runs a table of cases through that chain. The frame lasts
 * from constructor to destructor, so it is there before a derived fixture's SetUp and after its
 * TearDown.
 */
#pragma once

#include "engine/base/text/Text.h"
#include "engine/tree/Frame.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/records/schema/Define.h"
#include "game/records/schema/RecordStores.h"
#include "tests/support/Rows.h"

#include <gmock/gmock.h>

// Decodes records that are written as JSON, with empty stores.
class RecordTest : public testing::Test
{
protected:
    RecordTest() { Frame::Start(); }
    ~RecordTest() override { Frame::Finish(); }

    // A text such as "<3,4>" stands for a packed position.
    static Value Wire(std::string_view text) { return WithPositions(Rows(text)); }
    static Json Decode(const project::core::Schema& schema, std::string_view text)
    {
        return project::core::Define::Parse(schema, Wire(text));
    }
    // The members at the paths, which blanks separate, as a JSON list. Missing ones read as "missing".
    static std::string Members(const Json& record, std::string_view paths)
    {
        const Json members = Json::Array();
        for (const std::string& path : Text::Split(paths, ' '))
        {
            // "units.0.level" goes to units, then element 0, then level. A step into a list must
            // be a number, since std::stoi throws otherwise.
            Json node = record;
            for (const std::string& step : Text::Split(path, '.'))
                node = node.IsArray() ? node[std::stoi(step)] : node[step];
            members.Append(node.IsMissing() ? "missing" : node);
        }
        return members.Write();
    }
    static void SetRelation(std::string_view name, std::string_view json)
    {
        project::core::RecordStores::SetRelationData(name, *Json::Parse(json));
    }
    static void SetTable(std::string_view name, std::string_view json)
    {
        project::core::RecordStores::SetRefererData(name, *Json::Parse(json));
    }

    struct Case
    {
        // Called when the case runs, not when the table is built.
        project::core::SchemaOf schema;
        std::string row;
        const char* paths;
        const char* expected;
    };
    static void Expect(const std::vector<Case>& cases)
    {
        for (const Case& one : cases)
            EXPECT_EQ(Members(Decode(one.schema(), one.row), one.paths), one.expected)
                << one.schema().UI_KEY << " " << one.row;
    }

private:
    static Value WithPositions(Value value)
    {
        if (value.IsText() && value.TextView().starts_with('<'))
        {
            // The first and last characters are dropped, so "<3,4>" is packed from "3,4".
            const std::string_view text = value.TextView();
            return Qel::Corvane::Logic::SerializeInt::String2Byte(text.substr(1, text.size() - 2));
        }
        // Only lists are searched, so a position inside an object stays a text.
        if (value.IsArray())
            for (Value& item : value.EditItems())
                item = WithPositions(item);
        return value;
    }
};
