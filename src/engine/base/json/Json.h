#pragma once

#include "engine/base/Result.h"

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

class JsonPlaces;

// A JSON value, or a counted pointer to a shared, mutable object or array: the page state, a widget and a
// list row may hold the same object, and an edit through one is seen by all. Clone() copies on request. Texts
// of up to 8 characters need no memory of their own.
//
// Reading what is not there gives a missing node that can be asked further. A tree may be built on any
// thread and handed over whole; once shared it belongs to the main thread, unless it is frozen.
class Json
{
public:
    enum class Kind : uint8_t
    {
        Missing,
        Null,
        Bool,
        Int,
        Double,
        Float,
        Text,
        Object,
        Array
    };
    using Member = std::pair<std::string, Json>;

    Json() noexcept = default; // missing
    Json(std::nullptr_t) noexcept : kind(Kind::Null) {}
    template <std::same_as<bool> T>
    Json(T value) noexcept : kind(Kind::Bool)
    {
        bits.whole = value;
    }
    template <std::integral T>
        requires(!std::same_as<T, bool> && !std::same_as<T, char>)
    Json(T value) noexcept : kind(Kind::Int)
    {
        bits.whole = static_cast<int64_t>(value);
    }
    Json(double value) noexcept : kind(Kind::Double) { bits.real = value; }
    Json(float value) noexcept : kind(Kind::Float) { bits.real = value; }
    Json(std::string_view text);
    Json(const std::string& text) : Json(std::string_view(text)) {}
    Json(const char* text) : Json(std::string_view(text)) {}

    static Json Object(std::initializer_list<Member> members = {});
    static Json Array(std::initializer_list<Json> items = {});

    Json(const Json& other) noexcept : bits(other.bits), inlined(other.inlined), kind(other.kind)
    {
        if (IsCounted())
            Hold();
    }
    Json(Json&& other) noexcept
        : bits(other.bits), inlined(other.inlined), kind(std::exchange(other.kind, Kind::Missing))
    {
    }
    // Only names can be assigned to: `state["a"] = 1` would change nothing and does not compile. Use Set.
    Json& operator=(Json other) & noexcept
    {
        std::swap(bits, other.bits);
        std::swap(inlined, other.inlined);
        std::swap(kind, other.kind);
        return *this;
    }
    ~Json()
    {
        if (IsCounted())
            Release();
    }

    Kind GetKind() const { return kind; }
    bool IsMissing() const { return kind == Kind::Missing; }
    bool IsNone() const { return kind <= Kind::Null; }
    bool IsObject() const { return kind == Kind::Object; }
    bool IsArray() const { return kind == Kind::Array; }
    bool IsText() const { return kind == Kind::Text; }
    bool IsNumber() const { return kind >= Kind::Int && kind <= Kind::Float; }

    // What can't be converted gives 0, 0.0, "" or false.
    int32_t ToInt() const;
    int64_t ToInt64() const;
    double ToNumber() const;
    float ToFloat() const { return static_cast<float>(ToNumber()); }
    std::string ToText() const;
    // The truth value: a number that is not 0, or a text that is neither empty nor "false".
    bool ToBool() const;
    // Empty unless it is a text. A view into this node: keep it while the view is used.
    std::string_view TextView() const [[clang::lifetimebound]];

    // Members, in the order they were first set.
    Json operator[](std::string_view name) const;
    Json operator[](const char* name) const { return (*this)[std::string_view(name)]; }
    bool Has(std::string_view name) const;
    const std::string& NameAt(size_t index) const;
    // A member set without a name is stored under a fresh unique text. One set to missing keeps its place and
    // is left out of the written text.
    //
    // Set, SetAt and Append return the value in its new place, for use before the next edit. An invalid edit
    // changes nothing, is logged and returns missing. Invalid are edits of a frozen node, of a node of
    // another kind, and those that would make a node hold itself.
    const Json& Set(std::string_view name, Json value) const;
    bool Remove(std::string_view name) const;

    // Items of an array; by index also the members of an object.
    size_t Count() const;
    Json At(size_t index) const;
    Json operator[](std::integral auto index) const { return index < 0 ? Json() : At(size_t(index)); }
    const Json& Append(Json value) const;
    // Past the end it is appended.
    const Json& SetAt(size_t index, Json value) const;
    bool RemoveAt(size_t index) const;
    // Removes the last item that equals the value.
    bool RemoveLast(const Json& value) const;
    void Clear() const;

    Json Clone() const;
    // After this the whole subtree refuses writes (each is logged) and may be read on any thread.
    const Json& Freeze() const;
    bool IsFrozen() const;

    // Text, number and bool by value, numbers across kinds; missing equals null; objects and arrays by
    // identity.
    friend bool operator==(const Json& a, const Json& b);
    // The same object or array.
    bool IsSameNode(const Json& other) const;

    // Compact text.
    std::string Write() const;
    // The same with members named "token" blanked: the only form that may reach a log.
    std::string MaskedText() const;
    // Indented text for files that people edit.
    std::string WritePretty() const;
    // The error names line and column. Ill-formed UTF-8 reads as U+FFFD. Places are kept only on request.
    static Result<Json> Parse(std::string_view text, JsonPlaces* places = nullptr);
    // Broken text reads as a missing node.
    static Json ParseOrMissing(std::string_view text);

private:
    friend class JsonParser;
    friend class JsonPlaces;
    friend class JsonWriter;

    struct Node;
    struct TextNode;
    struct ArrayNode;
    struct ObjectNode;
    union Bits
    {
        int64_t whole;
        double real;
        Node* node; // none for an empty text
        char text[8];
    };

    bool IsCounted() const { return kind >= Kind::Text && inlined == 0; }
    void Hold() const noexcept;
    void Release() noexcept;
    Json(Node* node, Kind kind) noexcept : kind(kind) { bits.node = node; }

    ObjectNode& AsObject() const;
    ArrayNode& AsArray() const;
    Json* FindMember(std::string_view name) const;
    Json* FindChild(size_t index) const;
    // Calls it with each value that an object or array holds.
    template <class Visit>
    void EachChild(Visit visit) const;
    // Whether the edit is valid, which makes the value a child of this node.
    bool Allows(Kind wanted, std::string_view edit, const Json& value, std::string_view name = {}) const;
    bool Reaches(const Node* node) const;

    Bits bits{};
    uint8_t inlined = 0; // the characters of a text that lies in the bits
    Kind kind = Kind::Missing;
};

// The binary form of stored manifests.
namespace JsonBinary {

std::string Write(const Json& value);
Result<Json> Read(std::string_view bytes);

}
