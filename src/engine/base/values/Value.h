#pragma once

#include "engine/base/Result.h"
#include "engine/base/maths/Vectors.h"

#include <concepts>
#include <cstdint>
#include <cstring>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

class Value;

using ValueEntry = std::pair<Value, Value>;
// For building arrays and maps in code.
using ValueArray = std::vector<Value>;
using ValueMap = std::vector<ValueEntry>;

// One loosely typed slot of a table, a row or a payload. 16 bytes: a scalar, a text of up to 14 characters,
// or a counted pointer to larger content. Copies are cheap and may be handed to another thread; an edit
// copies what is shared.
class Value
{
public:
    enum class Kind : uint8_t
    {
        Nil,
        Bool,
        Int8,
        Int16,
        Int32,
        Int64,
        UInt8,
        UInt16,
        UInt32,
        UInt64,
        Float32,
        Float64,
        Text,
        Bytes,
        Array,
        Map,
        Cell,
        Object
    };

    Value() noexcept = default;
    Value(std::nullptr_t) noexcept {}
    template <std::same_as<bool> T>
    Value(T value) noexcept;
    template <std::integral T>
        requires(!std::same_as<T, bool> && !std::same_as<T, char>)
    Value(T value) noexcept;
    Value(float value) noexcept;
    Value(double value) noexcept;
    Value(std::string_view text);
    Value(const std::string& text) : Value(std::string_view(text)) {}
    Value(const char* text) : Value(std::string_view(text)) {}
    Value(Vec2i cell) noexcept;
    Value(ValueArray items);

    // An array of this many nils, to be filled through EditItems.
    static Value Array(size_t size);
    static Value Bytes(std::span<const uint8_t> bytes);
    static Value Bytes(std::string_view bytes);
    static Value Map(ValueMap entries);
    // An immutable record of the client, carried through without being looked into. It can be written only
    // if it has a `Value ToWire() const`.
    template <class T>
    static Value Object(std::shared_ptr<const T> record);

    Value(const Value& other) noexcept
    {
        TakeBits(other);
        if (IsCounted())
            Hold();
    }
    Value(Value&& other) noexcept
    {
        TakeBits(other);
        other.Forget();
    }
    Value& operator=(Value other) noexcept
    {
        // Swaps all 16 bytes at once; a swap of the members compiles to a loop over bytes.
        unsigned char old[sizeof(Value)];
        std::memcpy(old, static_cast<const void*>(this), sizeof old);
        TakeBits(other);
        std::memcpy(static_cast<void*>(&other), old, sizeof old);
        return *this;
    }
    ~Value()
    {
        if (IsCounted())
            Release();
    }

    Kind GetKind() const { return kind; }
    bool IsNil() const { return kind == Kind::Nil; }
    bool IsText() const { return kind == Kind::Text; }
    bool IsArray() const { return kind == Kind::Array; }
    // Any integer kind; and the strict tests of rule rows.
    bool IsInteger() const { return kind >= Kind::Int8 && kind <= Kind::UInt64; }
    bool IsNumber() const { return kind >= Kind::Int8 && kind <= Kind::Float64; }
    bool IsByte() const { return kind == Kind::UInt8; }
    bool IsFloat32() const { return kind == Kind::Float32; }

    // Conversions of payloads: nil gives 0, false or ""; what does not fit throws DataError.
    int32_t ToInt32() const;
    int64_t ToInt64() const;
    uint64_t ToUInt64() const;
    uint16_t ToUInt16() const;
    uint8_t ToByte() const;
    float ToFloat() const;
    double ToDouble() const;
    bool ToBool() const;
    std::string ToText() const;
    // Nil gives an empty optional.
    std::optional<Vec2i> ToCell() const;

    // Throws a DataError that names this kind and the wanted one: "a text is not a row".
    [[noreturn]] void Refuse(std::string_view wanted) const;

    // A view into this value: keep the value while the view is used.
    std::string_view TextView() const&;
    std::string_view TextView() && = delete;
    // The bytes of a bytes value; nil gives an empty span.
    std::span<const uint8_t> BytesView() const&;
    std::span<const uint8_t> BytesView() && = delete;

    // Arrays. Nil reads as an array without items; other kinds throw DataError.
    size_t Size() const;
    std::span<const Value> Items() const&;
    std::span<const Value> Items() && = delete;
    // Checked: throws DataError that names the index.
    const Value& At(size_t index) const&;
    // Null past the end.
    const Value* Find(size_t index) const&;
    // For editing items in place.
    std::span<Value> EditItems();
    // Nil becomes an array first.
    void Append(Value item);

    // Maps. Nil reads as a map without entries.
    std::span<const ValueEntry> Entries() const&;
    std::span<const ValueEntry> Entries() && = delete;

    // The record of an object value, or null when it is of another type.
    template <class T>
    std::shared_ptr<const T> As() const;
    // What is written for an object value; throws std::logic_error when its record has no form of its own.
    Value WireForm() const;

    // Compact JSON-like text for logs; members named "token" are blanked.
    std::string MaskedText() const;

    // Kind and value agree: int32 5 is not uint8 5.
    friend bool Same(const Value& a, const Value& b);
    // Numbers by value, texts, bytes and cells by content, arrays by element.
    friend bool Equivalent(const Value& a, const Value& b);
    // Equal for values that are Equivalent, and so also for those that are the Same.
    size_t Hash() const;

private:
    friend class MessagePackReader;

    // A block on the heap: a reference count, followed by the content.
    struct Shared;
    struct ObjectBox;
    static constexpr uint8_t counted = 255;

    // Without a block the content lies in this value, as do all texts and bytes of up to 14 characters.
    bool IsCounted() const { return length == counted; }
    void Hold() const noexcept;
    void Release() noexcept;
    void TakeBits(const Value& other) noexcept
    {
        std::memcpy(static_cast<void*>(this), &other, sizeof other);
    }
    void Forget() noexcept
    {
        length = 0;
        kind = Kind::Nil;
    }

    template <class T>
    void SetBits(T bits, Kind newKind) noexcept
    {
        std::memcpy(data, &bits, sizeof bits);
        kind = newKind;
    }
    template <class T>
    T Bits() const noexcept
    {
        T bits;
        std::memcpy(&bits, data, sizeof bits);
        return bits;
    }
    Shared* Block() const noexcept { return Bits<Shared*>(); }

    static Shared* NewBlock(size_t size, size_t contentBytes);
    Value(Shared* block, Kind kind) noexcept;
    void SetCharacters(std::string_view text, Kind newKind);
    std::string_view Characters() const;
    static Value List(Kind kind, size_t slots);
    std::span<Value> Slots() const;
    // Makes sure that nobody else sees the slots and that there is room for more.
    void OwnSlots(size_t capacity);

    int64_t ToWhole(std::string_view wanted, int64_t min, int64_t max) const;
    bool EquivalentNumber(const Value& other) const;
    void AppendMasked(std::string& out) const;

    using ToWire = Value (*)(const void* record);
    static Value FromObject(std::shared_ptr<const void> record, const std::type_info& type, ToWire toWire);
    std::shared_ptr<const void> ObjectOf(const std::type_info& type) const;

    alignas(8) unsigned char data[14] = {};
    uint8_t length = 0;
    Kind kind = Kind::Nil;
};

static_assert(sizeof(Value) == 16);

// For values as keys: std::unordered_map<Value, T, std::hash<Value>, EquivalentValues>.
template <>
struct std::hash<Value>
{
    size_t operator()(const Value& value) const { return value.Hash(); }
};
struct SameValues
{
    bool operator()(const Value& a, const Value& b) const { return Same(a, b); }
};
struct EquivalentValues
{
    bool operator()(const Value& a, const Value& b) const { return Equivalent(a, b); }
};

template <std::same_as<bool> T>
Value::Value(T value) noexcept
{
    SetBits<int64_t>(value, Kind::Bool);
}

template <std::integral T>
    requires(!std::same_as<T, bool> && !std::same_as<T, char>)
Value::Value(T value) noexcept
{
    constexpr Kind kinds[2][4] = {{Kind::UInt8, Kind::UInt16, Kind::UInt32, Kind::UInt64},
                                  {Kind::Int8, Kind::Int16, Kind::Int32, Kind::Int64}};
    constexpr int width = sizeof(T) == 1 ? 0 : sizeof(T) == 2 ? 1 : sizeof(T) == 4 ? 2 : 3;
    SetBits(static_cast<int64_t>(value), kinds[std::is_signed_v<T>][width]);
}

template <class T>
Value Value::Object(std::shared_ptr<const T> record)
{
    ToWire toWire = nullptr;
    if constexpr (requires { Value(record->ToWire()); })
        toWire = [](const void* box) { return Value(static_cast<const T*>(box)->ToWire()); };
    return FromObject(std::move(record), typeid(T), toWire);
}

template <class T>
std::shared_ptr<const T> Value::As() const
{
    return std::static_pointer_cast<const T>(ObjectOf(typeid(T)));
}
