/*
 * Parses JSON text by recursive descent: Value looks at the next character and hands over to
 * Object, Array, Word, String or Number, which move at past what they read. The first failure sets
 * problem and is passed up as false; only then does Failure work out line and column from where at
 * stopped. If places are wanted, NotePlace records the line of each member and item on the way.
 */
#include "engine/base/json/JsonParser.h"

#include "engine/base/json/JsonPlaces.h"
#include "engine/base/text/Text.h"

#include <algorithm>

Result<Json> JsonParser::Parse()
{
    // Editors of other systems begin a file with this mark.
    if (std::string_view(start, end).starts_with("\uFEFF"))
        at += 3;
    Json root;
    if (!Value(root))
        return Failure();
    SkipSpace();
    if (at != end)
    {
        problem = "text after the end";
        return Failure();
    }
    if (places)
        places->root = root;
    return root;
}

Error JsonParser::Failure() const
{
    const std::string_view before(start, at);
    const size_t lineStart = before.rfind('\n') + 1; // 0 on the first line
    const auto line = std::ranges::count(before, '\n') + 1;
    return {"line " + std::to_string(line) + ", column " +
            std::to_string(Text::PointCount(before.substr(lineStart)) + 1) + ": " + problem};
}

bool JsonParser::Value(Json& out)
{
    SkipSpace();
    if (at == end)
        return Fail("the text ends too early");
    switch (*at)
    {
    case '{':
    case '[':
    {
        if (depth == deepestNesting)
            return Fail("nested too deep");
        depth++;
        const bool done = *at++ == '{' ? Object(out) : Array(out);
        depth--;
        return done;
    }
    case '"':
    {
        std::string_view text;
        if (!String(text))
            return false;
        out = Json(text);
        return true;
    }
    case 't':
        return Word("true", true, out);
    case 'f':
        return Word("false", false, out);
    case 'n':
        return Word("null", nullptr, out);
    default:
        return Number(out);
    }
}

bool JsonParser::Word(std::string_view word, Json value, Json& out)
{
    // Only the beginning is compared; in truex the x is refused later, where a comma, a bracket or
    // the end is expected.
    if (!std::string_view(at, end).starts_with(word))
        return Fail("a value is expected");
    at += word.size();
    out = std::move(value);
    return true;
}

bool JsonParser::Array(Json& out)
{
    auto* node = new Json::ArrayNode;
    // From here out owns the node, so a failure further on still frees what was read.
    out = Json(node, Json::Kind::Array);
    if (Skip(']'))
        return true;
    do
    {
        SkipSpace();
        NotePlace(out, node->items.size());
        // Parsed straight into its slot, which stays put because items does not grow while Value
        // runs.
        if (!Value(node->items.emplace_back()))
            return false;
    }
    while (Skip(','));
    return Skip(']') || Fail("\",\" or \"]\" is expected");
}

bool JsonParser::Object(Json& out)
{
    auto* node = new Json::ObjectNode;
    out = Json(node, Json::Kind::Object);
    if (Skip('}'))
        return true;
    node->members.reserve(4);
    do
    {
        SkipSpace();
        if (at == end || *at != '"')
            return Fail("a name in quotes is expected");
        std::string_view text;
        if (!String(text))
            return false;
        // Copied because the next String call clears the buffer that text may lie in.
        std::string name(text);
        NotePlace(out, node->Find(name));
        if (!Skip(':'))
            return Fail("\":\" is expected");
        Json value;
        if (!Value(value))
            return false;
        // The node's own Set keeps an empty name, where Json::Set would replace it. In
        // {"a":1,"b":2,"a":3} a becomes 3 and stays first.
        node->Set(std::move(name), std::move(value));
    }
    while (Skip(','));
    return Skip('}') || Fail("\",\" or \"}\" is expected");
}

void JsonParser::NotePlace(const Json& holder, size_t index)
{
    if (!places)
        return;
    // Counting goes on from the last noted place, so no line break is counted twice.
    line += static_cast<int>(std::count(counted, at, '\n'));
    counted = at;
    std::vector<int>& lines = places->lines[holder.bits.node];
    lines.resize(std::max(lines.size(), index + 1));
    lines[index] = line;
}

int JsonPlaces::LineOf(const Json& holder, size_t index) const
{
    if (!holder.IsObject() && !holder.IsArray())
        return 0;
    // Lines go by the index at parsing; later edits do not shift them.
    const auto found = lines.find(holder.bits.node);
    return found != lines.end() && index < found->second.size() ? found->second[index] : 0;
}

Result<Json> Json::Parse(std::string_view text, JsonPlaces* places)
{
    return JsonParser(text, places).Parse();
}

Json Json::ParseOrMissing(std::string_view text)
{
    const Result<Json> parsed = Parse(text);
    return parsed ? *parsed : Json();
}
