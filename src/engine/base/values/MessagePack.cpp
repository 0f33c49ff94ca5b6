/*
 * Turns a value into MessagePack bytes that are appended to a string of the caller. Write picks
 * the form by kind and calls itself for the items of arrays and maps, so the recursion goes as
 * deep as the value is nested. Numbers and heads are put into the shortest form that holds them,
 * by one helper for integers and one for sizes. If a throw ends the work, what was appended before
 * it stays in the string.
 */
#include "engine/base/values/MessagePack.h"

#include <bit>
#include <stdexcept>

namespace {

// Writes the tag and then the low width bytes of bits, highest first: 0x1234 with tag 0xcd and
// width 2 gives cd 12 34. The width is at most 8, which the buffer of nine bytes relies on.
void AppendBigEndian(std::string& out, uint8_t tag, uint64_t bits, int width)
{
    char bytes[9] = {static_cast<char>(tag)};
    for (int i = 0; i < width; i++)
        bytes[1 + i] = static_cast<char>(bits >> 8 * (width - 1 - i));
    out.append(bytes, 1 + static_cast<size_t>(width));
}

void WriteUnsigned(std::string& out, uint64_t value)
{
    if (value < 0x80)
        out += static_cast<char>(value);
    else if (value <= 0xff)
        AppendBigEndian(out, 0xcc, value, 1);
    else if (value <= 0xffff)
        AppendBigEndian(out, 0xcd, value, 2);
    else if (value <= 0xffffffff)
        AppendBigEndian(out, 0xce, value, 4);
    else
        AppendBigEndian(out, 0xcf, value, 8);
}

// Numbers from 0 up take the unsigned path, so a signed 5 and an unsigned 5 give the same byte.
// -32 still fits one byte, 0xe0; -33 becomes d0 df.
void WriteSigned(std::string& out, int64_t value)
{
    const auto bits = static_cast<uint64_t>(value);
    if (value >= 0)
        WriteUnsigned(out, bits);
    else if (value >= -32)
        out += static_cast<char>(value);
    else if (value >= INT8_MIN)
        AppendBigEndian(out, 0xd0, bits, 1);
    else if (value >= INT16_MIN)
        AppendBigEndian(out, 0xd1, bits, 2);
    else if (value >= INT32_MIN)
        AppendBigEndian(out, 0xd2, bits, 4);
    else
        AppendBigEndian(out, 0xd3, bits, 8);
}

// The shortest head of a text, bytes or a list. A tag of 0 says that the form does not exist.
struct HeadForms
{
    uint8_t tiny;
    size_t tinyLimit;
    uint8_t one;
    uint8_t two;
    uint8_t four;
};
constexpr HeadForms textHead{0xa0, 32, 0xd9, 0xda, 0xdb};
constexpr HeadForms bytesHead{0, 0, 0xc4, 0xc5, 0xc6};
constexpr HeadForms arrayHead{0x90, 16, 0, 0xdc, 0xdd};
constexpr HeadForms mapHead{0x80, 16, 0, 0xde, 0xdf};

// A text of 20 characters gets the single byte 0xa0 | 20 = 0xb4, one of 40 gets d9 28. An array of
// 20 has no one-byte size and goes on to dc 00 14.
void WriteHead(std::string& out, const HeadForms& forms, size_t size)
{
    if (size < forms.tinyLimit)
        out += static_cast<char>(forms.tiny | size);
    else if (size <= 0xff && forms.one)
        AppendBigEndian(out, forms.one, size, 1);
    else if (size <= 0xffff)
        AppendBigEndian(out, forms.two, size, 2);
    else if (size <= 0xffffffff)
        AppendBigEndian(out, forms.four, size, 4);
    else
        throw std::logic_error("too long for MessagePack");
}

}

void MessagePack::Write(const Value& value, std::string& out)
{
    using Kind = Value::Kind;
    switch (value.GetKind())
    {
    case Kind::Nil:
        out += '\xc0';
        break;
    case Kind::Bool:
        out += value.ToBool() ? '\xc3' : '\xc2';
        break;
    // Has a case of its own because numbers from 2^63 up do not fit the int64 of the default case.
    case Kind::UInt64:
        WriteUnsigned(out, value.ToUInt64());
        break;
    case Kind::Float32:
        AppendBigEndian(out, 0xca, std::bit_cast<uint32_t>(value.ToFloat()), 4);
        break;
    case Kind::Float64:
        AppendBigEndian(out, 0xcb, std::bit_cast<uint64_t>(value.ToDouble()), 8);
        break;
    case Kind::Text:
        WriteHead(out, textHead, value.TextView().size());
        out += value.TextView();
        break;
    case Kind::Bytes:
    {
        const std::span<const uint8_t> bytes = value.BytesView();
        WriteHead(out, bytesHead, bytes.size());
        out.append(reinterpret_cast<const char*>(bytes.data()), bytes.size());
        break;
    }
    case Kind::Array:
        WriteHead(out, arrayHead, value.Size());
        for (const Value& item : value.Items())
            Write(item, out);
        break;
    // The head counts entries, not slots; key and value then follow in turn.
    case Kind::Map:
        WriteHead(out, mapHead, value.Entries().size());
        for (const ValueEntry& entry : value.Entries())
        {
            Write(entry.first, out);
            Write(entry.second, out);
        }
        break;
    // Leaves as an array of two integers, so the reader gives back an array and not a cell.
    case Kind::Cell:
        WriteHead(out, arrayHead, 2);
        WriteSigned(out, value.ToCell()->x);
        WriteSigned(out, value.ToCell()->y);
        break;
    case Kind::Object:
        Write(value.WireForm(), out);
        break;
    // The integer kinds other than UInt64 end here; int64 holds each of them.
    default:
        WriteSigned(out, value.ToInt64());
    }
}

std::string MessagePack::Write(const Value& value)
{
    std::string out;
    Write(value, out);
    return out;
}

void MessagePack::WriteArrayHead(size_t size, std::string& out)
{
    WriteHead(out, arrayHead, size);
}
