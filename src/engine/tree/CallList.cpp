#include "engine/tree/CallList.h"

#include <algorithm>

void CallList::Add(Component& component)
{
    newcomers.push_back({component.CallOrder(), &component});
}

void CallList::Settle()
{
    const auto isInactive = [](const Entry& entry) { return !entry.component->IsActive(); };
    if (std::exchange(hasLeavers, false))
        std::erase_if(entries, isInactive);
    if (std::exchange(hasMoved, false))
    {
        newcomers.insert(newcomers.end(), entries.begin(), entries.end());
        entries.clear();
        for (Entry& entry : newcomers)
            entry.order = entry.component->CallOrder();
    }
    std::erase_if(newcomers, isInactive);
    if (newcomers.empty())
        return;

    std::sort(newcomers.begin(), newcomers.end());
    const bool areYoungest = entries.empty() || entries.back() < newcomers.front();
    const auto middle = entries.insert(entries.end(), newcomers.begin(), newcomers.end());
    newcomers.clear();
    if (!areYoungest)
        std::inplace_merge(entries.begin(), middle, entries.end());
    // Who left and came back between two runs stands here twice.
    entries.erase(std::unique(entries.begin(), entries.end()), entries.end());
}
