/*
 * Reduces a list of values to what has changed since the last one, and rebuilds the full list from
 * such a difference. Compress and Merge each update a base that the caller keeps for one stream,
 * so deltas have to be merged in the order they were made. AlmostEqual decides what counts as
 * unchanged.
 */
#include "framework/client/logic/sync/InfoDelta.h"

#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/streams/SerializeTypes.h"

#include <cmath>

namespace Qel::Corvane::Logic {

namespace {

template <class T>
std::optional<std::pair<T, T>> BothCustom(const Value& a, const Value& b)
{
    const auto first = a.As<CustomValue<T>>();
    const auto second = b.As<CustomValue<T>>();
    if (!first || !second)
        return std::nullopt;
    return std::pair(first->value, second->value);
}

}

bool InfoDelta::AlmostEqual(Vec3f a, Vec3f b)
{
    // The squared distance is compared, so vectorPrecision is a squared length too.
    return Dot(a - b, a - b) < ConnectManager::vectorPrecision;
}

bool InfoDelta::AlmostEqual(const Value& a, const Value& b)
{
    if (a.IsFloat32() && b.IsFloat32())
        return std::abs(a.ToFloat() - b.ToFloat()) < ConnectManager::floatPrecision;
    if (a.GetKind() != Value::Kind::Object || b.GetKind() != Value::Kind::Object)
        return Same(a, b);
    if (const auto both = BothCustom<Vec3f>(a, b))
        return AlmostEqual(both->first, both->second);
    if (const auto both = BothCustom<Vec2f>(a, b))
        return Dot(both->first - both->second, both->first - both->second) < ConnectManager::vectorPrecision;
    if (const auto both = BothCustom<Quat>(a, b))
        return AngleBetween(both->first, both->second) < ConnectManager::quaternionPrecision;
    // Other custom types have no tolerance here: their encoded forms must be the same.
    return Same(a.WireForm(), b.WireForm());
}

Value InfoDelta::Compress(Value& base, Value current)
{
    // Without a base of the same length there is nothing to compare place by place, so the full
    // list goes out and becomes the base.
    if (base.IsNil() || base.Size() != current.Size())
        return base = std::move(current);
    const std::span<Value> sent = base.EditItems();
    const std::span<Value> delta = current.EditItems();
    for (size_t i = 0; i < delta.size(); i++)
        if (AlmostEqual(sent[i], delta[i]))
            delta[i] = {};
        else
            sent[i] = delta[i];
    return current;
}

void InfoDelta::Merge(Value& base, const Value& delta)
{
    if (delta.Size() != base.Size() || base.IsNil())
    {
        base = delta;
        return;
    }
    const std::span<Value> merged = base.EditItems();
    for (size_t i = 0; i < merged.size(); i++)
        if (!delta.At(i).IsNil())
            merged[i] = delta.At(i);
}

}
