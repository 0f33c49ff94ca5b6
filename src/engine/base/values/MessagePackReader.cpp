/*
 * Decodes MessagePack bytes into a value in one pass. Read takes a tag and hands it on by range:
 * to ReadLarger, and from there to ReadTagged when a number follows the tag. Lists are opened with
 * nil slots at their full size, and Read is then called again for each slot in place. The
 * position, the nesting depth and the count of elements still owed are shared by the whole
 * recursion. The first problem is noted and false goes up through the callers, until the public
 * functions turn it into an error.
 */
#include "engine/base/values/MessagePack.h"
#include "engine/base/values/ValueBlock.h"

#include <bit>
#include <memory>

// Fills slots that are nil. A false answer ends the reading; the problem tells why.
class MessagePackReader
{
public:
    explicit MessagePackReader(std::span<const uint8_t> bytes)
        : start(bytes.data()), at(start), end(start + bytes.size())
    {
    }

    bool Read(Value& slot)
    {
        if (at == end)
            return Fail("the bytes end too early");
        // This element has arrived and is no longer waited for. It must be counted off before Open
        // checks a nested list, or the list would be charged for its own tag.
        owed--;
        const uint8_t tag = *at++;
        return tag < 0x80 ? Put(slot, tag) : ReadLarger(slot, tag);
    }

    // The tag and size of an array alone.
    bool ReadHead(size_t& size);

    size_t Position() const { return static_cast<size_t>(at - start); }
    Error Failure() const
    {
        return {"MessagePack: " + std::string(problem) + " at byte " + std::to_string(Position())};
    }

private:
    // Reading recurses once for each level, and a level can cost as little as one byte of input,
    // so the stack needs a limit of its own. Inside 200 open lists a further one is refused, even
    // an empty one.
    static constexpr int deepestNesting = 200;

    size_t Left() const { return static_cast<size_t>(end - at); }
    bool Fail(const char* text)
    {
        problem = text;
        return false;
    }

    // A nil slot holds nothing, so that nothing needs to be released first.
    template <class T>
    static bool Put(Value& slot, T value)
    {
        std::construct_at(&slot, value);
        return true;
    }
    static bool PutUnsigned(Value& slot, uint64_t value);
    static bool PutSigned(Value& slot, int64_t value);

    // A big-endian number; the caller has checked that it is there.
    uint64_t Take(size_t width)
    {
        // The bytes 01 02 with width 2 give 0x0102 = 258. Width 0 gives 0 and moves nothing, which
        // ReadTagged relies on for tags that stand alone.
        uint64_t bits = 0;
        for (size_t i = 0; i < width; i++)
            bits = bits << 8 | at[i];
        at += width;
        return bits;
    }

    bool ReadLarger(Value& slot, uint8_t tag);
    bool ReadTagged(Value& slot, uint8_t tag);
    bool ReadText(Value& slot, size_t size);
    bool ReadBytes(Value& slot, size_t size);
    bool ReadArray(Value& slot, size_t size);
    bool ReadMap(Value& slot, size_t size);
    bool Open(Value& slot, Value::Kind kind, size_t slots);

    // These point into the bytes of the caller, which must outlive the reader. Start stays put so
    // that Position can tell how far the reading came.
    const uint8_t* start;
    const uint8_t* at;
    const uint8_t* end;
    const char* problem = "";
    // Elements that all open lists together still wait for. Each takes a byte at least, so that no header can
    // claim more memory than the bytes that are left pay for.
    size_t owed = 1;
    // Lists that are open right now. A failure leaves it raised, as the reader is not used
    // afterwards.
    int depth = 0;
};

// The type of the cast picks the constructor of Value and with it the kind: 200 becomes UInt8 and
// 300 UInt16, even if they came with eight bytes.
bool MessagePackReader::PutUnsigned(Value& slot, uint64_t value)
{
    if (value <= UINT8_MAX)
        return Put(slot, static_cast<uint8_t>(value));
    if (value <= UINT16_MAX)
        return Put(slot, static_cast<uint16_t>(value));
    if (value <= UINT32_MAX)
        return Put(slot, static_cast<uint32_t>(value));
    return Put(slot, value);
}

// A number from 0 up gets an unsigned kind although it came with a signed tag: d0 05 is stored as
// UInt8.
bool MessagePackReader::PutSigned(Value& slot, int64_t value)
{
    if (value >= 0)
        return PutUnsigned(slot, static_cast<uint64_t>(value));
    if (value >= INT8_MIN)
        return Put(slot, static_cast<int8_t>(value));
    if (value >= INT16_MIN)
        return Put(slot, static_cast<int16_t>(value));
    if (value >= INT32_MIN)
        return Put(slot, static_cast<int32_t>(value));
    return Put(slot, value);
}

// Tests the ranges from the top down, so each test relies on those before it. 0xff is -1, 0xa5 a
// text of 5 bytes, 0x93 an array of 3 items and 0x82 a map of 2 entries.
bool MessagePackReader::ReadLarger(Value& slot, uint8_t tag)
{
    if (tag >= 0xe0)
        return Put(slot, static_cast<int8_t>(tag));
    if (tag >= 0xc0)
        return ReadTagged(slot, tag);
    if (tag >= 0xa0)
        return ReadText(slot, tag & 31);
    return tag >= 0x90 ? ReadArray(slot, tag & 15) : ReadMap(slot, tag & 15);
}

bool MessagePackReader::ReadTagged(Value& slot, uint8_t tag)
{
    // The bytes of the number behind each tag from 0xc0 on. The others stand alone or are not in use.
    static constexpr uint8_t widths[32] = {0, 0, 0, 0, 1, 2, 4, 0, 0, 0, 4, 8, 1, 2, 4, 8,
                                           1, 2, 4, 8, 0, 0, 0, 0, 0, 1, 2, 4, 2, 4, 2, 4};
    // ReadLarger has dealt with tags from 0xe0 up, so the index stays below 32.
    const size_t width = widths[tag - 0xc0];
    if (width > Left())
        return Fail("a number is cut off");
    const uint64_t bits = Take(width);
    switch (tag)
    {
    // The slot is nil already.
    case 0xc0:
        return true;
    case 0xc2:
    case 0xc3:
        return Put(slot, tag == 0xc3);
    case 0xc4:
    case 0xc5:
    case 0xc6:
        return ReadBytes(slot, bits);
    case 0xca:
        return Put(slot, std::bit_cast<float>(static_cast<uint32_t>(bits)));
    case 0xcb:
        return Put(slot, std::bit_cast<double>(bits));
    case 0xcc:
    case 0xcd:
    case 0xce:
    case 0xcf:
        return PutUnsigned(slot, bits);
    // The narrow cast brings the sign back: d0 df has the bits 0xdf, which as int8 are -33.
    case 0xd0:
        return PutSigned(slot, static_cast<int8_t>(bits));
    case 0xd1:
        return PutSigned(slot, static_cast<int16_t>(bits));
    case 0xd2:
        return PutSigned(slot, static_cast<int32_t>(bits));
    case 0xd3:
        return PutSigned(slot, static_cast<int64_t>(bits));
    case 0xd9:
    case 0xda:
    case 0xdb:
        return ReadText(slot, bits);
    case 0xdc:
    case 0xdd:
        return ReadArray(slot, bits);
    case 0xde:
    case 0xdf:
        return ReadMap(slot, bits);
    // Here end 0xc1 and the extension types, 0xc7 to 0xc9 and 0xd4 to 0xd8.
    default:
        return Fail("a type that is not in use here");
    }
}

// The characters are copied into the value, so it does not depend on the input afterwards.
bool MessagePackReader::ReadText(Value& slot, size_t size)
{
    if (size > Left())
        return Fail("a text is cut off");
    Put(slot, std::string_view(reinterpret_cast<const char*>(at), size));
    at += size;
    return true;
}

bool MessagePackReader::ReadBytes(Value& slot, size_t size)
{
    if (size > Left())
        return Fail("bytes are cut off");
    // Bytes come from a factory and not from a constructor, so Put cannot make them. The nil slot
    // is overwritten in the same way.
    new (&slot) Value(Value::Bytes(std::span(at, size)));
    at += size;
    return true;
}

bool MessagePackReader::Open(Value& slot, Value::Kind kind, size_t slots)
{
    if (depth == deepestNesting)
        return Fail("lists are nested too deep");
    // The first test keeps the subtraction from wrapping. With 10 bytes left and 3 elements owed
    // to outer lists, a list of 7 passes, while one of 8 fails because 3 > 10 - 8.
    if (slots > Left() || owed > Left() - slots)
        return Fail("a list claims more elements than there are bytes");
    new (&slot) Value(Value::List(kind, slots));
    owed += slots;
    return true;
}

bool MessagePackReader::ReadArray(Value& slot, size_t size)
{
    if (!Open(slot, Value::Kind::Array, size))
        return false;
    depth++;
    bool holdsBlocks = false;
    for (Value& item : slot.Slots())
    {
        if (!Read(item))
            return false;
        holdsBlocks |= item.IsCounted();
    }
    // An empty array has no block to mark. The flag is set only after the last item: when an item
    // fails, it keeps its initial true and Release still looks through the items read so far.
    if (slot.IsCounted())
        slot.Block()->holdsBlocks = holdsBlocks;
    depth--;
    return true;
}

// An entry takes two slots, key before value, and both count as owed. Entries stay in the order
// they came, and repeated keys are not merged. The block keeps holdsBlocks at true, so Release
// looks at the slots one by one.
bool MessagePackReader::ReadMap(Value& slot, size_t size)
{
    if (!Open(slot, Value::Kind::Map, size * 2))
        return false;
    depth++;
    bool isKey = true;
    for (Value& item : slot.Slots())
    {
        if (!Read(item))
            return false;
        if (isKey && !item.IsInteger() && !item.IsText() && item.GetKind() != Value::Kind::Bytes)
            return Fail("a key is neither integer, text nor bytes");
        isKey = !isKey;
    }
    depth--;
    return true;
}

// Accepts 0x90 to 0x9f, where 0x93 means 3 items, and the tags dc and dd with a size behind them.
// The size may not exceed the bytes left, since an item takes at least one.
bool MessagePackReader::ReadHead(size_t& size)
{
    if (at == end)
        return Fail("the bytes end too early");
    const uint8_t tag = *at++;
    const size_t width = tag == 0xdc ? 2 : tag == 0xdd ? 4 : 0;
    if (width > Left())
        return Fail("a number is cut off");
    if (width > 0)
        size = Take(width);
    else if (tag >> 4 == 9)
        size = tag & 15;
    else
        return Fail("no array");
    return size <= Left() || Fail("a list claims more elements than there are bytes");
}

Result<size_t> MessagePack::ReadArrayHead(std::span<const uint8_t>& bytes)
{
    MessagePackReader reader(bytes);
    size_t size = 0;
    if (!reader.ReadHead(size))
        return reader.Failure();
    // Reached only on success, so after an error the caller's span is unchanged.
    bytes = bytes.subspan(reader.Position());
    return size;
}

Result<Value> MessagePack::Read(std::span<const uint8_t>& bytes)
{
    MessagePackReader reader(bytes);
    Value value;
    // A value that is only partly filled is released by its destructor here.
    if (!reader.Read(value))
        return reader.Failure();
    bytes = bytes.subspan(reader.Position());
    return value;
}

Result<Value> MessagePack::Read(std::string_view bytes)
{
    // Only this local span moves on. Bytes behind the first value are neither read nor reported.
    std::span<const uint8_t> span(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
    return Read(span);
}
