#pragma once

#include "engine/base/values/Value.h"

#include <map>
#include <set>

namespace Qel::Corvane::Logic {

// The data of a networked object: the slots that its creator wrote, and extension slots at any index beyond
// them. It remembers which have changed since they were last sent.
class DataSlots
{
public:
    void Reset(Value initial) { data = std::move(initial); }
    // The slots without the extensions.
    const Value& All() const { return data; }
    // None for an extension slot that does not exist.
    const Value* Find(uint16_t index) const;
    std::vector<uint16_t> ExtensionIndexes() const;

    void Write(uint16_t index, Value value);
    // Takes values from another client, all or none. Throws DataError.
    void Receive(const Value& indexes, const Value& values);
    // Whether there are changes to send. Unless forced, only after a realtime slot has changed.
    bool IsDue(bool force) const { return !changed.empty() && (force || isUrgent); }
    // The changes as [indexes, values], or nil when none are due.
    Value TakeChanges(bool force);

    std::vector<uint16_t> realtime;

private:
    void Store(uint16_t index, Value value);

    Value data;
    std::map<uint16_t, Value> extensions;
    std::set<uint16_t> changed;
    bool isUrgent = false;
};

}
