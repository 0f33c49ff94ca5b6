/*
 * Holds the two notions of equality and the hash that goes with the looser one. Same wants equal
 * kinds, while Equivalent compares numbers across kinds; both walk lists slot by slot, so maps
 * match only with their entries in the same order.
 */
#include "engine/base/values/ValueBlock.h"

#include <algorithm>

bool Same(const Value& a, const Value& b)
{
    if (a.kind != b.kind)
        return false;
    switch (a.kind)
    {
    case Value::Kind::Nil:
        return true;
    case Value::Kind::Text:
    case Value::Kind::Bytes:
        return a.Characters() == b.Characters();
    case Value::Kind::Array:
    case Value::Kind::Map:
        return std::ranges::equal(a.Slots(), b.Slots(),
                                  [](const Value& x, const Value& y) { return Same(x, y); });
    case Value::Kind::Object:
        // Objects are the same only if they share one record; equal content does not count.
        return static_cast<Value::ObjectBox*>(a.Block()->Content())->record ==
               static_cast<Value::ObjectBox*>(b.Block()->Content())->record;
    default:
        // Floats are compared by their bits here: 0.0 and -0.0 differ, and a NaN equals its own
        // copy.
        return a.Bits<int64_t>() == b.Bits<int64_t>();
    }
}

bool Value::EquivalentNumber(const Value& other) const
{
    if (!IsInteger())
        return other.IsInteger() ? other.EquivalentNumber(*this) : ToDouble() == other.ToDouble();

    // Compared as whole numbers: a large one has no double of its own.
    const bool large = kind == Kind::UInt64 && Bits<int64_t>() < 0;
    // UInt64 2^64 - 1 and Int64 -1 have the same bits; only the large flag tells them apart.
    if (other.IsInteger())
        return Bits<int64_t>() == other.Bits<int64_t>() &&
               large == (other.kind == Kind::UInt64 && other.Bits<int64_t>() < 0);
    const double real = other.ToDouble();
    if (large)
        return real >= 0x1p63 && real < 0x1p64 && static_cast<uint64_t>(real) == Bits<uint64_t>();
    // The range is tested first because casting a double outside it is undefined; NaN fails there
    // too. Casting back rejects fractions: 2.5 becomes 2, and 2.0 is not 2.5.
    return real >= -0x1p63 && real < 0x1p63 && static_cast<int64_t>(real) == Bits<int64_t>() &&
           static_cast<double>(static_cast<int64_t>(real)) == real;
}

bool Equivalent(const Value& a, const Value& b)
{
    if (a.IsNumber() && b.IsNumber())
        return a.EquivalentNumber(b);
    if (a.kind == b.kind && (a.kind == Value::Kind::Array || a.kind == Value::Kind::Map))
        return std::ranges::equal(a.Slots(), b.Slots(),
                                  [](const Value& x, const Value& y) { return Equivalent(x, y); });
    return Same(a, b);
}

size_t Value::Hash() const
{
    // Integers hash as doubles so that 5 and 5.0 agree. Large neighbours such as 2^53 and 2^53 + 1
    // may share a hash; Equivalent still separates them.
    if (IsNumber())
        return std::hash<double>()(ToDouble());
    switch (kind)
    {
    case Kind::Nil:
        return 0;
    case Kind::Text:
    case Kind::Bytes:
        return std::hash<std::string_view>()(Characters());
    case Kind::Array:
    case Kind::Map:
    {
        size_t hash = 1;
        for (const Value& item : Slots())
            hash = hash * 31 + item.Hash();
        return hash;
    }
    case Kind::Object:
        return std::hash<const void*>()(static_cast<ObjectBox*>(Block()->Content())->record.get());
    default:
        return std::hash<int64_t>()(Bits<int64_t>());
    }
}
