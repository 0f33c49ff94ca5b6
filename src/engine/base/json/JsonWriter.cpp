/*
 * Turns a Json tree into text and appends it to a string that the caller owns. Write walks the
 * tree by recursion, while Open, Separate and Close place the commas and line breaks through two
 * shared fields: the depth, and whether the next item is the first. Each Open needs its Close, and
 * Separate has to run before each item.
 */
#include "engine/base/json/JsonNode.h"
#include "engine/base/json/JsonText.h"
#include "engine/base/text/Text.h"

#include <charconv>
#include <cmath>

class JsonWriter
{
public:
    enum class Form
    {
        Compact,
        Masked,
        Pretty
    };

    JsonWriter(Form form, std::string& out) : form(form), out(out) {}

    void Write(const Json& json)
    {
        switch (json.kind)
        {
        case Json::Kind::Missing:
        case Json::Kind::Null:
            out += "null";
            break;
        case Json::Kind::Bool:
            out += json.bits.whole ? "true" : "false";
            break;
        case Json::Kind::Int:
            WriteWhole(json.bits.whole);
            break;
        case Json::Kind::Double:
        case Json::Kind::Float:
            // JSON has no word for infinity.
            out += std::isfinite(json.bits.real) ? json.ToText() : "null";
            break;
        case Json::Kind::Text:
            JsonText::AppendQuoted(out, json.TextView());
            break;
        case Json::Kind::Object:
            WriteObject(json.AsObject().members);
            break;
        case Json::Kind::Array:
            Open('[');
            for (const Json& item : json.AsArray().items)
            {
                Separate();
                Write(item);
            }
            Close(']');
            break;
        }
    }

private:
    void WriteWhole(int64_t whole)
    {
        // The longest value, -9223372036854775808, fills these 20 characters exactly; to_chars
        // adds no closing zero.
        char digits[20];
        out.append(digits, std::to_chars(digits, std::end(digits), whole).ptr);
    }

    void WriteObject(const std::vector<Json::Member>& members)
    {
        Open('{');
        for (const auto& [name, value] : members)
        {
            // What is missing is left out; what is null is written.
            if (value.IsMissing())
                continue;
            // Has to come after the skip, or a left-out member would leave a comma behind.
            Separate();
            JsonText::AppendQuoted(out, name);
            out += form == Form::Pretty ? ": " : ":";
            // The blank replaces the whole value, even an object or array. Nested objects come
            // back through here, so their members are checked too.
            if (form == Form::Masked && JsonText::IsSecret(name))
                out += JsonText::blank;
            else
                Write(value);
        }
        Close('}');
    }

    void Open(char bracket)
    {
        out += bracket;
        depth++;
        isFirst = true;
    }
    void Separate()
    {
        if (!isFirst)
            out += ',';
        isFirst = false;
        BreakLine();
    }
    void Close(char bracket)
    {
        depth--;
        // An empty container stays on one line, as {} or [].
        if (!isFirst)
            BreakLine();
        // The closed container was itself an item of its parent, so what follows it there needs a
        // comma, as in [[],1].
        isFirst = false;
        out += bracket;
    }
    void BreakLine()
    {
        if (form == Form::Pretty)
            out.append("\n").append(depth * 4, ' ');
    }

    const Form form;
    std::string& out;
    size_t depth = 0;
    bool isFirst = true;
};

// A missing value gives an empty text, not null.
std::string Json::Write() const
{
    std::string text;
    if (!IsMissing())
        JsonWriter(JsonWriter::Form::Compact, text).Write(*this);
    return text;
}

std::string Json::MaskedText() const
{
    std::string text;
    if (!IsMissing())
        JsonWriter(JsonWriter::Form::Masked, text).Write(*this);
    return text;
}

// Unlike the two above, this writes a missing value as null.
std::string Json::WritePretty() const
{
    std::string text;
    JsonWriter(JsonWriter::Form::Pretty, text).Write(*this);
    return text + '\n';
}

void JsonText::AppendQuoted(std::string& out, std::string_view text)
{
    out += '"';
    size_t done = 0;
    for (size_t i = 0; i < text.size(); i++)
    {
        // Unsigned, so that bytes from 0x80 up pass through unchanged; as negative chars they
        // would be escaped.
        const auto c = static_cast<unsigned char>(text[i]);
        if (c >= 0x20 && c != '"' && c != '\\')
            continue;
        // Copies the stretch since the last escape in one go; the tail follows after the loop.
        out += text.substr(done, i - done);
        done = i + 1;
        // The letter that stands for each character, where there is one.
        constexpr std::string_view characters = "\"\\\b\f\n\r\t";
        // Must keep the order of the characters above: a newline is found at 4, and letter 4 is n.
        constexpr std::string_view letters = "\"\\bfnrt";
        out += '\\';
        if (const size_t found = characters.find(text[i]); found != characters.npos)
            out += letters[found];
        else
            out.append("u00").append(Text::Hex(text.substr(i, 1)));
    }
    out += text.substr(done);
    out += '"';
}

bool JsonText::IsSecret(std::string_view memberName)
{
    return Text::EqualIgnoringCase(memberName, "token");
}
