#pragma once

#include "engine/base/Pool.h"
#include "engine/base/Ref.h"
#include "engine/base/values/Value.h"
#include "framework/core/interfaces/ObjectKinds.h"

namespace Qel {

class Life;

// One change of an attribute, of health or of buffs on its way to whom it concerns. Changes are used again
// and again: each goes back to its pool with its last holder. Any thread, one at a time.
class Change
{
public:
    using Holder = Pool<Change>::Holder;

    static Holder Make();
    // From the form of Object.
    static Holder Parse(const Value& row);

    void Bind(ChangeType newType, int32_t newValue, int32_t newIndex);
    // As messages carry it: index, type, special ids and values, which are then the one value at least.
    Value Object();
    std::string ToString() const;

    // An attribute, a buff or whatever else the type speaks of.
    int32_t index = 0;
    std::vector<int32_t> specialList;
    // For the receiver to count.
    int32_t times = 0;
    ChangeType type = ChangeType::None;
    int32_t value = 0;
    // When there are several.
    std::optional<std::vector<int32_t>> values;
};

// All changes of one cast for one target.
struct LifeChange
{
    Ref<Life> target;
    std::vector<Change::Holder> changes;
};

}
