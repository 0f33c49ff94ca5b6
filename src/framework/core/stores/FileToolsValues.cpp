/*
 * Turns a value into bytes and back with its exact kind. Serialize lets Append walk the value
 * depth first and lay it out as a row of slots, which MessagePack then packs. Deserialize unpacks
 * the row, and Reader takes it apart from front to back in the same order. Both directions share
 * one table of letters, so Append and ReadContent must change together. Reader throws DataError
 * for broken content, and Deserialize turns that into an error result.
 */
#include "framework/core/stores/FileTools.h"

#include "engine/base/text/Format.h"
#include "engine/base/values/MessagePack.h"

#include <array>

// One flat MessagePack array: each value is the letter of its kind and its content. The values of a list or
// map follow their number.
namespace Qel::FileTools {

namespace {

using Kind = Value::Kind;

// These letters stand in files: they never change.
constexpr std::array<std::pair<Kind, std::string_view>, 17> letters = {{{Kind::Nil, "n"},
                                                                        {Kind::Bool, "b"},
                                                                        {Kind::Int8, "c"},
                                                                        {Kind::Int16, "s"},
                                                                        {Kind::Int32, "i"},
                                                                        {Kind::Int64, "l"},
                                                                        {Kind::UInt8, "C"},
                                                                        {Kind::UInt16, "S"},
                                                                        {Kind::UInt32, "I"},
                                                                        {Kind::UInt64, "L"},
                                                                        {Kind::Float32, "f"},
                                                                        {Kind::Float64, "d"},
                                                                        {Kind::Text, "t"},
                                                                        {Kind::Bytes, "x"},
                                                                        {Kind::Array, "a"},
                                                                        {Kind::Map, "m"},
                                                                        {Kind::Cell, "p"}}};

// The table lacks the kinds that can't be stored. Serialize does not catch this exception, so it
// reaches the caller.
std::string_view LetterOf(Kind kind)
{
    for (const auto& [known, letter] : letters)
        if (known == kind)
            return letter;
    throw std::logic_error("a record of the client can't be stored");
}

// A list of the Int32 5 and the Text "hi" becomes "a", 2, "i", 5, "t", "hi". A list inside a list
// is written into the same row, without an array of its own.
void Append(const Value& value, ValueArray& out)
{
    out.push_back(LetterOf(value.GetKind()));
    switch (value.GetKind())
    {
    case Kind::Array:
        out.push_back(value.Size());
        for (const Value& item : value.Items())
            Append(item, out);
        break;
    case Kind::Map:
        // The number counts pairs, not slots: a map from the Int32 1 to true is "m", 1, "i", 1,
        // "b", true.
        out.push_back(value.Entries().size());
        for (const auto& [key, content] : value.Entries())
        {
            Append(key, out);
            Append(content, out);
        }
        break;
    // A cell needs no number, since its letter is followed by exactly two slots.
    case Kind::Cell:
        out.push_back(value.ToCell()->x);
        out.push_back(value.ToCell()->y);
        break;
    // Nil comes here too and fills a slot after its letter. So each value takes at least two
    // slots, which Reader::Count relies on.
    default:
        out.push_back(value);
    }
}

// Walks over slots that it does not own: the value behind the span must live as long as the
// reader. Each Read takes one whole value, with all that is nested in it, and leaves the rest for
// the next.
class Reader
{
public:
    explicit Reader(std::span<const Value> slots) : rest(slots) {}

    bool IsAtEnd() const { return rest.empty(); }

    Value Read()
    {
        // No file written here is nested so deep: a broken one must not exhaust the stack.
        if (depth == 1000)
            throw DataError("nested too deep");
        // An exception skips the count down below. That is of no matter, as Deserialize gives up
        // this reader then.
        depth++;
        Value value = ReadContent(KindOf(Next().TextView()));
        depth--;
        return value;
    }

private:
    static Kind KindOf(std::string_view wanted)
    {
        for (const auto& [kind, letter] : letters)
            if (letter == wanted)
                return kind;
        throw DataError(Format("unknown kind \"{0}\"", wanted));
    }

    // The reference points into the caller's slots, not into the reader, so it stays valid when
    // further slots are taken.
    const Value& Next()
    {
        if (rest.empty())
            throw DataError("ends too early");
        const Value& next = rest.front();
        rest = rest.subspan(1);
        return next;
    }

    // Each entry takes two slots at least.
    size_t Count()
    {
        const uint64_t count = Next().ToUInt64();
        // Checked before the vectors are made, so a broken number can't demand huge memory. With 6
        // slots left, 3 entries are the most that pass. A map needs four slots for each entry; if
        // those are missing, Next finds out later.
        if (count > rest.size() / 2)
            throw DataError("ends too early");
        return count;
    }

    Value ReadContent(Kind kind)
    {
        switch (kind)
        {
        case Kind::Array:
        {
            // The list gets its full size first, then each place is filled in the order of
            // writing.
            ValueArray items(Count());
            for (Value& item : items)
                item = Read();
            return items;
        }
        case Kind::Map:
        {
            ValueMap entries(Count());
            for (auto& [key, content] : entries)
            {
                // The key comes first, as Append wrote it; each of the two may itself be a list or
                // map.
                key = Read();
                content = Read();
            }
            return Value::Map(std::move(entries));
        }
        case Kind::Cell:
        {
            // Taken in a statement of its own, so that x gets the first slot and y the second.
            const int32_t x = Next().ToInt32();
            return Vec2i{x, Next().ToInt32()};
        }
        default:
            return WithKind(kind, Next());
        }
    }

    // The packed form keeps a number's value, not its kind.
    static Value WithKind(Kind kind, const Value& content)
    {
        // The letter decides which number type comes back: 5 after "c" becomes an Int8, after "l"
        // an Int64.
        switch (kind)
        {
        case Kind::Int8:
            return int8_t(content.ToInt64());
        case Kind::Int16:
            return int16_t(content.ToInt64());
        case Kind::Int32:
            return content.ToInt32();
        case Kind::Int64:
            return content.ToInt64();
        case Kind::UInt8:
            return content.ToByte();
        case Kind::UInt16:
            return content.ToUInt16();
        case Kind::UInt32:
            return uint32_t(content.ToUInt64());
        case Kind::UInt64:
            return content.ToUInt64();
        // Nil, bools, floats, texts and bytes have forms of their own in MessagePack, so their
        // kind must already agree with the letter.
        default:
            if (content.GetKind() != kind)
                throw DataError("content of another kind");
            return content;
        }
    }

    // The slots not yet taken.
    std::span<const Value> rest;
    // How many calls of Read are under way, one inside the other.
    int depth = 0;
};

}

std::string Serialize(const Value& data)
{
    ValueArray slots;
    Append(data, slots);
    return MessagePack::Write(std::move(slots));
}

Result<Value> Deserialize(std::string_view bytes)
{
    const Result<Value> slots = MessagePack::Read(bytes);
    if (!slots)
        return Error{slots.ErrorText()};
    try
    {
        Reader reader(slots->Items());
        Value value = reader.Read();
        // One value must use up all slots; leftovers mean that the bytes are not what Serialize
        // writes.
        if (reader.IsAtEnd())
            return value;
        return Error{"goes on after its end"};
    }
    catch (const DataError& error)
    {
        return Error{error.what()};
    }
}

}
