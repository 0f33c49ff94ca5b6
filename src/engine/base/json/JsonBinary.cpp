/*
 * Turns a Json tree into bytes and back. AppendValue writes a tag byte and then the content,
 * calling itself for children; Reader takes the same layout apart from the front of a view that
 * shrinks as it goes. Writer and reader must therefore change together. Some kinds are merged on
 * the way: missing comes back as null, whole numbers and floats as doubles. A failed read gives an
 * error with the number of bytes used up.
 */
#include "engine/base/json/Json.h"

#include <bit>
#include <cstring>
#include <limits>
#include <stdexcept>

namespace {

// These numbers stand in the written bytes, so reordering them would make bytes already written
// read as other kinds.
enum Tag : uint8_t
{
    ArrayTag = 1,
    ObjectTag,
    TextTag,
    NumberTag,
    NullTag,
    BoolTag
};

template <class T>
void Append(std::string& out, T bits)
{
    // The lowest byte goes first whatever the machine's order: a uint32_t of 258 becomes 02 01 00
    // 00.
    for (size_t i = 0; i < sizeof(T); i++)
        out += static_cast<char>(bits >> 8 * i);
}

void AppendText(std::string& out, std::string_view text)
{
    size_t left = text.size();
    // The size goes out in groups of 7 bits, lowest first, with the high bit set while more
    // follow. 300 becomes AC 02.
    for (; left >= 0x80; left >>= 7)
        out += static_cast<char>(left | 0x80);
    out += static_cast<char>(left);
    out += text;
}

void AppendValue(std::string& out, const Json& value)
{
    const auto count = [&] { Append(out, static_cast<uint32_t>(value.Count())); };
    switch (value.GetKind())
    {
    case Json::Kind::Missing:
    case Json::Kind::Null:
        out += NullTag;
        break;
    case Json::Kind::Bool:
        out += BoolTag;
        out += static_cast<char>(value.ToBool());
        break;
    case Json::Kind::Int:
    case Json::Kind::Double:
    case Json::Kind::Float:
        out += NumberTag;
        Append(out, std::bit_cast<uint64_t>(value.ToNumber()));
        break;
    case Json::Kind::Text:
        out += TextTag;
        AppendText(out, value.TextView());
        break;
    case Json::Kind::Array:
        out += ArrayTag;
        count();
        for (size_t i = 0; i < value.Count(); i++)
            AppendValue(out, value.At(i));
        break;
    case Json::Kind::Object:
        out += ObjectTag;
        count();
        for (size_t i = 0; i < value.Count(); i++)
        {
            AppendText(out, value.NameAt(i));
            AppendValue(out, value.At(i));
        }
        break;
    }
}

// A false answer ends the reading: the bytes are no document.
class Reader
{
public:
    explicit Reader(std::string_view bytes) : left(bytes) {}

    bool Read(Json& out)
    {
        uint8_t tag = 0;
        if (!Take(tag))
            return false;
        switch (tag)
        {
        case ArrayTag:
        case ObjectTag:
            return ReadList(out, tag == ObjectTag);
        case TextTag:
        {
            std::string_view text;
            if (!ReadText(text))
                return false;
            out = text;
            return true;
        }
        case NumberTag:
        {
            uint64_t bits = 0;
            if (!Take(bits))
                return false;
            out = std::bit_cast<double>(bits);
            return true;
        }
        case NullTag:
            out = nullptr;
            return true;
        case BoolTag:
        {
            uint8_t value = 0;
            if (!Take(value))
                return false;
            out = value != 0;
            return true;
        }
        default:
            return false;
        }
    }

    size_t Left() const { return left.size(); }

private:
    template <class T>
    bool Take(T& out)
    {
        if (left.size() < sizeof(T))
            return false;
        out = 0;
        // Each byte passes through uint8_t so that a negative char does not spread its sign bits,
        // and through T so that there is room for shifts of up to 56.
        for (size_t i = 0; i < sizeof(T); i++)
            out |= static_cast<T>(T{static_cast<uint8_t>(left[i])} << 8 * i);
        left.remove_prefix(sizeof(T));
        return true;
    }

    bool ReadText(std::string_view& out)
    {
        uint64_t size = 0;
        uint8_t group = 0x80;
        // At most five groups are read, with shifts 0 to 28, so the size can't overflow. AC 02
        // gives 44 + (2 << 7) = 300.
        for (int shift = 0; group & 0x80; shift += 7)
        {
            if (shift > 28 || !Take(group))
                return false;
            size |= uint64_t{group & 0x7fu} << shift;
        }
        // Must come before remove_prefix, which is undefined past the end.
        if (size > left.size())
            return false;
        out = left.substr(0, size);
        left.remove_prefix(size);
        return true;
    }

    // Nothing is set aside for a count: memory grows only with what is really there.
    bool ReadList(Json& out, bool isObject)
    {
        constexpr int deepestNesting = 200;
        uint32_t count = 0;
        // Read and ReadList call each other, so this limit bounds the stack: 200 lists may be
        // nested, one more is refused. The early returns leave depth raised, which no longer
        // matters once the reading has ended.
        if (depth == deepestNesting || !Take(count))
            return false;
        depth++;
        out = isObject ? Json::Object() : Json::Array();
        for (; count > 0; count--)
        {
            std::string_view name;
            Json value;
            if ((isObject && !ReadText(name)) || !Read(value))
                return false;
            isObject ? out.Set(name, std::move(value)) : out.Append(std::move(value));
        }
        depth--;
        return true;
    }

    std::string_view left;
    int depth = 0;
};

}

std::string JsonBinary::Write(const Json& value)
{
    std::string out;
    AppendValue(out, value);
    return out;
}

Result<Json> JsonBinary::Read(std::string_view bytes)
{
    Reader reader(bytes);
    Json value;
    if (!reader.Read(value))
        return Error{"binary JSON is broken at byte " + std::to_string(bytes.size() - reader.Left())};
    return value;
}
