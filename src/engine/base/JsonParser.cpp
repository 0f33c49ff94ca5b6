/*
 * Parses JSON text into a Json tree by recursive descent. One position, at, moves through the
 * text: Value looks at the next character and hands over to Word, Number, String, Array or Object,
 * and the last two call Value again for what they hold. Fail records the problem, and Failure
 * turns the position where parsing stopped into a line and column. When a JsonPlaces is given,
 * NotePlace records the lines of members and items, which LineOf looks up later.
 */
#include "engine/base/JsonNode.h"
#include "engine/base/JsonPlaces.h"
#include "engine/base/Text.h"

#include <algorithm>
#include <charconv>

// A false answer ends the parsing; the problem tells why.
class JsonParser
{
public:
    JsonParser(std::string_view text, JsonPlaces* places)
        : start(text.data()), at(start), end(start + text.size()), places(places), counted(start)
    {
    }

    Result<Json> Parse()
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
        // Sharing the root keeps its nodes alive. The lines are stored by node address, which a
        // new node could otherwise take over.
        if (places)
            places->root = root;
        return root;
    }

private:
    // Value, Array and Object call one another, so this bounds the use of the stack: the 201st
    // bracket open at once fails.
    static constexpr int deepestNesting = 200;

    bool Fail(const char* text)
    {
        problem = text;
        return false;
    }
    Error Failure() const
    {
        // Counts from the start again, because line is kept up only when places are wanted. The
        // column counts points and not bytes.
        const std::string_view before(start, at);
        const size_t lineStart = before.rfind('\n') + 1; // 0 on the first line
        const auto line = std::ranges::count(before, '\n') + 1;
        return {"line " + std::to_string(line) + ", column " +
                std::to_string(Text::PointCount(before.substr(lineStart)) + 1) + ": " + problem};
    }

    void SkipSpace()
    {
        while (at != end && (*at == ' ' || *at == '\n' || *at == '\r' || *at == '\t'))
            at++;
    }
    bool Skip(char wanted)
    {
        SkipSpace();
        if (at == end || *at != wanted)
            return false;
        at++;
        return true;
    }

    bool Value(Json& out);
    bool Word(std::string_view word, Json value, Json& out);
    bool Number(Json& out);
    bool String(std::string_view& out);
    bool Escape(std::string& out);
    bool FourDigits(uint32_t& out);
    bool Array(Json& out);
    bool Object(Json& out);
    void NotePlace(const Json& holder, size_t index);

    const char* const start;
    const char* at;
    const char* const end;
    const char* problem = "";
    int depth = 0;
    // Holds a text that does not stand in the source as it is.
    std::string buffer;

    JsonPlaces* const places;
    // Lines are counted up to here.
    const char* counted;
    int line = 1;
};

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
        // Steps over the bracket before the call, so Object and Array start behind it.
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

// Doesn't look at what follows the word: truex fails later, at the x, where a comma, a bracket or
// the end is expected.
bool JsonParser::Word(std::string_view word, Json value, Json& out)
{
    if (!std::string_view(at, end).starts_with(word))
        return Fail("a value is expected");
    at += word.size();
    out = std::move(value);
    return true;
}

bool JsonParser::Number(Json& out)
{
    // The shape is checked by hand first, since from_chars would also take forms that JSON lacks,
    // such as 01 or 1. with no digits after the point.
    const char* stop = at;
    const auto digits = [&] {
        const char* first = stop;
        while (stop != end && *stop >= '0' && *stop <= '9')
            stop++;
        return stop != first;
    };

    if (*stop == '-')
        stop++;
    const char* const whole = stop;
    if (!digits())
        return Fail("a value is expected");
    // 0, -0 and 0.5 pass; 01 and -01 don't.
    if (*whole == '0' && stop - whole > 1)
        return Fail("a number starts with 0");
    bool isWhole = true;
    if (stop != end && *stop == '.')
    {
        stop++;
        isWhole = false;
        if (!digits())
            return Fail("digits are missing after the point");
    }
    if (stop != end && (*stop == 'e' || *stop == 'E'))
    {
        stop++;
        isWhole = false;
        if (stop != end && (*stop == '+' || *stop == '-'))
            stop++;
        if (!digits())
            return Fail("digits are missing in the exponent");
    }

    // A whole number that doesn't fit becomes a double: 9223372036854775808 is one more than
    // int64_t holds. 1.0 and 1e2 are doubles from the start.
    int64_t integer = 0;
    double real = 0;
    if (isWhole && std::from_chars(at, stop, integer).ec == std::errc())
        out = integer;
    else if (std::from_chars(at, stop, real).ec == std::errc())
        out = real;
    else
        return Fail("a number is out of range");
    at = stop;
    return true;
}

// The result points into the source if the text has no escapes and is well formed, and into buffer
// otherwise, so it must be used or copied before the next call.
bool JsonParser::String(std::string_view& out)
{
    buffer.clear();
    const char* done = ++at;
    // Gathers the bits of the bytes passed. If it stays below 0x80, the text is plain ASCII and
    // needs no check for being well formed.
    unsigned char all = 0;
    for (; at != end && *at != '"'; at++)
    {
        const auto c = static_cast<unsigned char>(*at);
        all |= c;
        if (c < 0x20)
            return Fail("a control character in a text");
        if (c != '\\')
            continue;
        // Takes over the stretch since the last escape. For a\nb that is a; Escape then adds the
        // line break, and b follows after the loop.
        buffer.append(done, at);
        if (!Escape(buffer))
            return false;
        done = at + 1;
    }
    if (at == end)
        return Fail("a text has no end");
    out = {done, at++};
    // The buffer is filled just when there was an escape, as each adds at least one byte.
    if (!buffer.empty())
        out = buffer.append(out);
    if (all >= 0x80 && !Text::IsWellFormed(out))
        out = buffer = Text::FromPoints(Text::Points(out));
    return true;
}

// Leaves the position on the last character of the escape.
bool JsonParser::Escape(std::string& out)
{
    constexpr std::string_view letters = "\"\\/bfnrt";
    constexpr std::string_view meanings = "\"\\/\b\f\n\r\t";
    if (++at == end)
        return Fail("a text has no end");
    if (const size_t found = letters.find(*at); found != letters.npos)
    {
        out += meanings[found];
        return true;
    }
    uint32_t point = 0;
    if (*at != 'u')
        return Fail("an unknown escape");
    if (!FourDigits(point))
        return false;
    if (point >= 0xd800 && point < 0xdc00 && std::string_view(at + 1, end).starts_with("\\u"))
    {
        // The position to go back to when the second escape is no lower half; that escape is then
        // read on its own.
        const char* const first = at;
        uint32_t low = 0;
        at += 2;
        if (!FourDigits(low))
            return false;
        if (low >= 0xdc00 && low < 0xe000)
            point = 0x10000 + ((point - 0xd800) << 10) + (low - 0xdc00);
        else
            at = first;
    }
    // Half of a pair stands for nothing.
    if (point >= 0xd800 && point < 0xe000)
        point = 0xfffd;
    const char32_t one = point;
    out += Text::FromPoints({&one, 1});
    return true;
}

// Reads the four characters after the position and leaves it on the last of them. from_chars stops
// at the first that is no hex digit, so an end at at + 5 proves all four.
bool JsonParser::FourDigits(uint32_t& out)
{
    if (end - at < 5 || std::from_chars(at + 1, at + 5, out, 16).ptr != at + 5)
        return Fail("four hex digits are expected");
    at += 4;
    return true;
}

bool JsonParser::Array(Json& out)
{
    auto* node = new Json::ArrayNode;
    // From here on the node belongs to out, so an early return needs no cleanup.
    out = Json(node, Json::Kind::Array);
    if (Skip(']'))
        return true;
    do
    {
        SkipSpace();
        NotePlace(out, node->items.size());
        // The reference stays valid because nested values grow only their own node's items. A
        // comma must be followed by a value, so [1,] fails here.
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
        // Copied now, since parsing the value uses buffer again.
        std::string name(text);
        // For a new name Find gives the size, which is where Set will append. A repeated name gets
        // its old index, so the later line and value win: {"a":1,"b":2,"a":3} keeps a in first
        // place, with 3.
        NotePlace(out, node->Find(name));
        if (!Skip(':'))
            return Fail("\":\" is expected");
        Json value;
        if (!Value(value))
            return false;
        node->Set(std::move(name), std::move(value));
    }
    while (Skip(','));
    return Skip('}') || Fail("\",\" or \"}\" is expected");
}

void JsonParser::NotePlace(const Json& holder, size_t index)
{
    if (!places)
        return;
    // Counts only the stretch since the last call, so noting every line passes over the text once
    // in all.
    line += static_cast<int>(std::count(counted, at, '\n'));
    counted = at;
    std::vector<int>& lines = places->lines[holder.bits.node];
    // A repeated name comes with a lower index, for which the list must not shrink.
    lines.resize(std::max(lines.size(), index + 1));
    lines[index] = line;
}

// Lines begin at 1; 0 means that none is known, as for a holder that has no members or items or
// was not in the parsed text.
int JsonPlaces::LineOf(const Json& holder, size_t index) const
{
    if (!holder.IsObject() && !holder.IsArray())
        return 0;
    const auto found = lines.find(holder.bits.node);
    return found != lines.end() && index < found->second.size() ? found->second[index] : 0;
}

Result<Json> Json::Parse(std::string_view text, JsonPlaces* places)
{
    return JsonParser(text, places).Parse();
}

// Drops the reason for a failure; callers who need it use Parse.
Json Json::ParseOrMissing(std::string_view text)
{
    const Result<Json> parsed = Parse(text);
    return parsed ? *parsed : Json();
}
