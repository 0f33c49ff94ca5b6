#pragma once

#include "engine/tree/CallGuarded.h"
#include "engine/tree/ComponentType.h"

#include <cstdint>
#include <vector>

// The active components that override one per-frame callback, packed in calling order.
class CallList
{
public:
    // Of the components whose type says so.
    explicit CallList(bool ComponentType::* isWanted) : isWanted(isWanted) {}

    void Add(Component& component);
    // Somebody in the list may have become inactive.
    void MarkLeavers() { hasLeavers = true; }
    // The calling order of some has changed.
    void MarkMoved() { hasMoved = true; }

    template <class Call>
    void Run(const char* where, Call call)
    {
        Settle();
        // Whoever joins during the run waits among the newcomers.
        for (const Entry& entry : entries)
            if (entry.component->IsActive())
                CallGuarded(where, *entry.component, call);
    }

    // Inactive ones leave, new ones take their places. Never during a run.
    void Settle();

private:
    struct Entry
    {
        uint64_t order;
        Component* component;

        friend bool operator<(const Entry& a, const Entry& b) { return a.order < b.order; }
        friend bool operator==(const Entry& a, const Entry& b) { return a.order == b.order; }
    };

    bool ComponentType::* isWanted;
    std::vector<Entry> entries;
    std::vector<Entry> newcomers;
    bool hasLeavers = false;
    bool hasMoved = false;
};
