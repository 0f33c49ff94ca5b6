/*
 * Keeps the components of one per-frame callback sorted, and changes the sorted list only between
 * runs. Adding and marking just leave notes; Settle then drops the inactive, reads the orders
 * again if some have moved, and merges the newcomers in.
 */
#include "engine/tree/CallList.h"

#include <algorithm>
#include <iterator>

void CallList::Add(Component& component)
{
    if (component.Type().*isWanted)
        newcomers.push_back({component.CallOrder(), &component});
}

void CallList::Settle()
{
    const auto isInactive = [](const Entry& entry) { return !entry.component->IsActive(); };
    if (std::exchange(hasLeavers, false))
        std::erase_if(entries, isInactive);
    if (std::exchange(hasMoved, false))
    {
        // The merge needs sorted input, so after a move the whole list passes through the
        // newcomers and is sorted afresh.
        newcomers.insert(newcomers.end(), entries.begin(), entries.end());
        entries.clear();
        for (Entry& entry : newcomers)
            entry.order = entry.component->CallOrder();
    }
    std::erase_if(newcomers, isInactive);
    if (newcomers.empty())
        return;

    std::sort(newcomers.begin(), newcomers.end());
    std::vector<Entry> all;
    all.reserve(entries.size() + newcomers.size());
    std::merge(entries.begin(), entries.end(), newcomers.begin(), newcomers.end(), std::back_inserter(all));
    newcomers.clear();
    entries.swap(all);
    // Who left and came back between two runs stands here twice.
    entries.erase(std::unique(entries.begin(), entries.end()), entries.end());
}
