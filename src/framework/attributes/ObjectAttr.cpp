/*
 * Stores attribute values in one flat vector and translates ids, keys and table indexes into
 * positions of it. Ids and keys first become a table index through the manager; the virtual
 * ToPosition then gives the position, which is the same number for ObjectAttr and a looked-up one
 * for ObjectBattleAttr. Get and Set by position do the range check for the other forms of access.
 */
#include "framework/attributes/ObjectAttr.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Rounding.h"
#include "framework/attributes/AttrManager.h"
#include "framework/core/tables/RowReader.h"

#include <algorithm>

namespace Qel {

namespace {

// The check comes first, so a destination that is too short stays untouched. A longer one keeps
// its tail: 3 values copied into 5 leave the last 2 as they were.
void Copy(std::span<const int32_t> from, std::span<int32_t> to)
{
    if (from.size() > to.size())
        throw std::logic_error(Format("{0} attributes don't fit into {1}", from.size(), to.size()));
    std::ranges::copy(from, to.begin());
}

}

AttrVector::AttrVector(std::shared_ptr<const AttrManager> manager, int32_t length)
    : manager(std::move(manager)), real(static_cast<size_t>(length))
{
}

// Calls virtual methods, so it has to run in the constructors of the derived classes: they don't
// exist yet while the base is being built. Vectors made without pairs skip it and start with
// zeros, not defaults.
void AttrVector::Fill(std::span<const int32_t> pairs)
{
    for (const int32_t attrIndex : manager->BattleIndexs())
        SetWithIndex(attrIndex, manager->GetAttr(attrIndex)->Default);
    // Pairs come after the defaults and replace them, and a later pair wins over an earlier one
    // with the same id. The bound drops an id without a value: from 7, 50, 9 just attribute 7 is
    // set, to 50.
    for (size_t i = 0; i + 1 < pairs.size(); i += 2)
        if (const int32_t position = ToPosition(manager->AttrIndex(pairs[i])); position >= 0)
            Set(position, pairs[i + 1]);
}

int32_t AttrVector::Get(int32_t position) const
{
    if (position >= 0 && position < Length())
        return real[static_cast<size_t>(position)];
    ::Log::Error("{0} {1} not exist", Name(), position);
    return 0;
}

void AttrVector::Set(int32_t position, int32_t value)
{
    if (position >= 0 && position < Length())
        real[static_cast<size_t>(position)] = value;
    else
        ::Log::Error("{0} {1} not exist", Name(), position);
}

int32_t AttrVector::Get(std::string_view key) const
{
    return GetWithIndex(manager->AttrIndex(key));
}

void AttrVector::Set(std::string_view key, int32_t value)
{
    SetWithIndex(manager->AttrIndex(key), value);
}

int32_t AttrVector::GetWithId(int32_t id) const
{
    return GetWithIndex(manager->AttrIndex(id));
}

void AttrVector::SetWithId(int32_t id, int32_t value)
{
    SetWithIndex(manager->AttrIndex(id), value);
}

std::vector<int32_t> AttrVector::Object() const
{
    std::vector<int32_t> pairs;
    for (int32_t position = 0; position < Length(); position++)
        if (const int32_t value = real[static_cast<size_t>(position)])
            pairs.insert(pairs.end(), {manager->AttrId(ToAttrIndex(position)), value});
    return pairs;
}

void AttrVector::CopyFrom(std::span<const int32_t> values)
{
    Copy(values, real);
}

void AttrVector::CopyTo(std::span<int32_t> values) const
{
    Copy(real, values);
}

std::string AttrVector::ToString() const
{
    std::string text = "attr->";
    for (size_t i = 0; i < real.size(); i++)
        text += Format("[{0}:{1}]", i, real[i]);
    return text;
}

// The pointer is copied, since the order in which arguments are evaluated is not fixed and a move
// could empty it before AttrLength is called.
ObjectAttr::ObjectAttr(std::shared_ptr<const AttrManager> manager)
    : AttrVector(manager, manager->AttrLength())
{
}

ObjectAttr::ObjectAttr(std::span<const int32_t> pairs, std::shared_ptr<const AttrManager> manager)
    : ObjectAttr(std::move(manager))
{
    Fill(pairs);
}

// The list made from the value lives until the delegated constructor returns, so the span over it
// holds while Fill reads it.
ObjectAttr::ObjectAttr(const Value& pairs, std::shared_ptr<const AttrManager> manager)
    : ObjectAttr(RowReader::Items<int32_t>(pairs), std::move(manager))
{
}

void ObjectAttr::Merge(const ObjectAttr& other)
{
    // A 64-bit addend makes the sum 64 bits wide, so it can't overflow before WrapInt32 brings it
    // back to 32 bits.
    for (int32_t position = 0; position < other.Length(); position++)
        if (const int64_t more = other.Get(position))
            Set(position, WrapInt32(Get(position) + more));
}

ObjectBattleAttr::ObjectBattleAttr(std::shared_ptr<const AttrManager> manager)
    : AttrVector(manager, manager->BattleLength())
{
}

ObjectBattleAttr::ObjectBattleAttr(std::span<const int32_t> pairs, std::shared_ptr<const AttrManager> manager)
    : ObjectBattleAttr(std::move(manager))
{
    Fill(pairs);
}

ObjectBattleAttr::ObjectBattleAttr(const Value& pairs, std::shared_ptr<const AttrManager> manager)
    : ObjectBattleAttr(RowReader::Items<int32_t>(pairs), std::move(manager))
{
}

int32_t ObjectBattleAttr::ToPosition(int32_t attrIndex) const
{
    return Manager().BattleFromIndex(attrIndex);
}

// Does no range check: the position must be below the battle length, as it is in the loop of
// Object.
int32_t ObjectBattleAttr::ToAttrIndex(int32_t position) const
{
    return Manager().BattleIndexs()[static_cast<size_t>(position)];
}

}
