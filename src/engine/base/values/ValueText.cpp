/*
 * Writes a Value as one line of JSON-like text for reading, with the values under secret keys
 * blanked. AppendMasked walks arrays and maps recursively and appends to one shared string, which
 * MaskedText supplies.
 */
#include "engine/base/json/JsonText.h"
#include "engine/base/values/Value.h"

void Value::AppendMasked(std::string& out) const
{
    const auto list = [&out](char open, char close, const auto& items, const auto& append) {
        out += open;
        for (const auto& item : items)
        {
            // Compares addresses to find the first item, so the loop must run over references and
            // not copies. With no items the body doesn't run, and front() isn't touched.
            if (&item != &items.front())
                out += ',';
            append(item);
        }
        out += close;
    };

    switch (kind)
    {
    case Kind::Nil:
        out += "null";
        break;
    case Kind::Text:
        JsonText::AppendQuoted(out, TextView());
        break;
    case Kind::Bytes:
        out += '<' + std::to_string(BytesView().size()) + " bytes>";
        break;
    case Kind::Array:
        list('[', ']', Items(), [&out](const Value& item) { item.AppendMasked(out); });
        break;
    case Kind::Map:
        list('{', '}', Entries(), [&out](const ValueEntry& entry) {
            // The key goes through the same function, so a number stays bare, as in {1:"a"}, which
            // strict JSON wouldn't accept.
            entry.first.AppendMasked(out);
            out += ':';
            // Masking goes by the key alone. The value of a secret key isn't walked at all, so
            // nothing nested in it is written either.
            if (entry.first.IsText() && JsonText::IsSecret(entry.first.TextView()))
                out += JsonText::blank;
            else
                entry.second.AppendMasked(out);
        });
        break;
    case Kind::Object:
        out += "<object>";
        break;
    case Kind::Cell:
        out += '[' + std::to_string(Bits<Vec2i>().x) + ',' + std::to_string(Bits<Vec2i>().y) + ']';
        break;
    // Handled apart from the numbers, since ToText would write "True" with a capital.
    case Kind::Bool:
        out += Bits<int64_t>() ? "true" : "false";
        break;
    default:
        out += ToText();
    }
}

std::string Value::MaskedText() const
{
    std::string text;
    AppendMasked(text);
    return text;
}
