/*
 * Reads Json values: conversions to number, text and truth, lookups by name or index, and
 * comparison. Nothing here edits a node; what does not fit gives 0, an empty text, false or a
 * missing value. Integer conversions fall back on ToNumber, and lookups by name end in FindChild,
 * whose bounds check serves objects and arrays alike.
 */
#include "engine/base/json/Json.h"

#include "engine/base/json/JsonNode.h"
#include "engine/base/maths/Rounding.h"
#include "engine/base/text/Text.h"
#include "engine/base/values/Value.h"

int32_t Json::ToInt() const
{
    // A whole number beyond 32 bits gives 0 instead of its low bits: 4294967297 would be cut to 1,
    // which differs, so the answer is 0.
    const int64_t whole = ToInt64();
    return whole == static_cast<int32_t>(whole) ? static_cast<int32_t>(whole) : 0;
}

int64_t Json::ToInt64() const
{
    // Whole numbers skip the way through double, which can't hold all of them beyond 2^53.
    if (kind == Kind::Int || kind == Kind::Bool)
        return bits.whole;
    if (IsText())
        if (const Result<int64_t> whole = Text::ParseInt(TextView()))
            return *whole;
    const double real = ToNumber();
    // NaN fails both comparisons and gives 0.
    return real > -0x1p63 && real < 0x1p63 ? TruncToInt64(real) : 0;
}

double Json::ToNumber() const
{
    if (kind == Kind::Int || kind == Kind::Bool)
        return static_cast<double>(bits.whole);
    if (IsNumber())
        return bits.real;
    if (IsText())
        if (const Result<double> real = Text::ParseNumber(TextView()))
            return *real;
    return 0;
}

std::string Json::ToText() const
{
    switch (kind)
    {
    case Kind::Bool:
        return bits.whole ? "true" : "false";
    case Kind::Int:
        return std::to_string(bits.whole);
    case Kind::Double:
        return Text::FromNumber(bits.real);
    case Kind::Float:
        return Text::FromNumber(static_cast<float>(bits.real));
    default:
        return std::string(TextView());
    }
}

bool Json::ToBool() const
{
    if (IsText())
        return !TextView().empty() && !Text::EqualIgnoringCase(TextView(), "false");
    return !IsObject() && !IsArray() && ToNumber() != 0;
}

std::string_view Json::TextView() const
{
    if (!IsText())
        return {};
    // An empty text has 0 inlined characters too, so it passes as counted and needs the node check
    // below.
    if (!IsCounted())
        return {bits.text, inlined};
    if (!bits.node)
        return {};
    auto* text = static_cast<TextNode*>(bits.node);
    return {text->Characters(), text->size};
}

Json* Json::FindMember(std::string_view name) const
{
    // For an unknown name Find gives the member count, which FindChild turns into nullptr.
    return IsObject() ? FindChild(AsObject().Find(name)) : nullptr;
}

Json* Json::FindChild(size_t index) const
{
    if (index >= Count())
        return nullptr;
    return IsArray() ? &AsArray().items[index] : &AsObject().members[index].second;
}

Json Json::operator[](std::string_view name) const
{
    const Json* member = FindMember(name);
    // The copy of an object or array shares its node, so an edit through the result reaches the
    // tree.
    return member ? *member : Json();
}

bool Json::Has(std::string_view name) const
{
    const Json* member = FindMember(name);
    return member && !member->IsMissing();
}

const std::string& Json::NameAt(size_t index) const
{
    static const std::string none;
    return IsObject() && index < Count() ? AsObject().members[index].first : none;
}

size_t Json::Count() const
{
    if (IsArray())
        return AsArray().items.size();
    return IsObject() ? AsObject().members.size() : 0;
}

Json Json::At(size_t index) const
{
    const Json* child = FindChild(index);
    return child ? *child : Json();
}

bool Json::IsFrozen() const
{
    return (IsObject() || IsArray()) && bits.node->frozen;
}

bool Json::IsSameNode(const Json& other) const
{
    return (IsObject() || IsArray()) && kind == other.kind && bits.node == other.bits.node;
}

bool operator==(const Json& a, const Json& b)
{
    if (a.IsNone() || b.IsNone())
        return a.IsNone() && b.IsNone();
    // Bool is no number here: true and 1 differ in kind and so are unequal.
    if (a.IsNumber() && b.IsNumber())
    {
        const auto number = [](const Json& json) {
            return json.kind == Json::Kind::Int ? Value(json.bits.whole) : Value(json.bits.real);
        };
        return Equivalent(number(a), number(b));
    }
    if (a.kind != b.kind)
        return false;
    if (a.IsText())
        return a.TextView() == b.TextView();
    return a.kind == Json::Kind::Bool ? a.bits.whole == b.bits.whole : a.IsSameNode(b);
}
