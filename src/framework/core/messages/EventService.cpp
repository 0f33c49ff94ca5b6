/*
 * Keeps handlers in numbered lists and passes events to them. A list is not changed in place:
 * adding or removing puts a new one into the map, while old and new share the entries themselves.
 * So a walk under way keeps its list, yet sees at once when an entry is turned off.
 */
#include "framework/core/messages/EventService.h"

#include "framework/core/texts/StringTools.h"

namespace Qel {

void EventService::OnInit()
{
    // A new map, not a cleared one: an Emit under way holds the old map and finishes with it.
    lists = std::make_shared<Lists>();
}

std::string EventService::Add(uint32_t list, bool once, Handler handler)
{
    if (!lists)
        OnInit();
    const auto entry = std::make_shared<Entry>(Entry{StringTools::GenerateStr(8), once, std::move(handler)});
    List& current = (*lists)[list];
    auto next = current ? std::make_shared<std::vector<std::shared_ptr<Entry>>>(*current)
                        : std::make_shared<std::vector<std::shared_ptr<Entry>>>();
    next->push_back(entry);
    current = std::move(next);
    return entry->key;
}

// Reaches only handlers of all categories; one added for a category needs the overload with that
// category. For type 3 and category 2 the lists are 0x10003 and 0x302, and the two ranges cannot
// meet, since the second ends at 0xFFFF.
void EventService::Off(uint8_t type, std::string_view key)
{
    Remove(AllOf(type), key);
}

void EventService::Off(uint8_t type, EventCategory category, std::string_view key)
{
    Remove(OneOf(type, category), key);
}

void EventService::Remove(uint32_t list, std::string_view key)
{
    if (!lists || !lists->contains(list))
        return;
    List& current = lists->at(list);
    for (const auto& entry : *current)
        if (entry->key == key)
            entry->isOn = false;
    DropEnded(current);
}

void EventService::DropEnded(List& list)
{
    auto next = std::make_shared<std::vector<std::shared_ptr<Entry>>>(*list);
    std::erase_if(*next, [](const auto& entry) { return !entry->isOn; });
    list = std::move(next);
}

void EventService::Emit(uint8_t type, EventCategory category, const Payload& value)
{
    // A handler may have the service begin anew.
    const std::shared_ptr<Lists> told = lists;
    if (!told)
        return;
    Tell(*told, AllOf(type), category, value);
    if (category.value != 0)
        Tell(*told, OneOf(type, category), category, value);
}

void EventService::Tell(Lists& lists, uint32_t list, EventCategory category, const Payload& value)
{
    const auto found = lists.find(list);
    if (found == lists.end())
        return;
    const List entries = found->second;
    bool hasEnded = false;
    for (const auto& entry : *entries)
    {
        if (!entry->isOn)
        {
            hasEnded = true;
            continue;
        }
        // Off while it runs, so that an event from inside it does not come back to it.
        entry->isOn = !entry->once;
        hasEnded |= entry->once;
        try
        {
            entry->handler(category, value);
        }
        catch (...)
        {
            // A once handler that threw is turned on again; for the others the flag stays as it
            // is, so an Off from inside the handler holds.
            entry->isOn |= entry->once;
            throw;
        }
    }
    // Starts from the list that is now in the map, not from the one walked, so handlers added
    // meanwhile are kept.
    if (hasEnded)
        DropEnded(lists.at(list));
}

}
