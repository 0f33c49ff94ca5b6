#include "engine/base/Ref.h"

#include <stdexcept>
#include <vector>

namespace {

struct Table
{
    // Slot 0 belongs to nobody, so that an empty handle reads as none.
    std::vector<uint32_t> generations = {1};
    std::vector<uint32_t> freeSlots;
};

// Never destroyed: objects that live until the end of the process still release their handles.
Table& GetTable()
{
    static Table& table = *new Table;
    return table;
}

}

Handle Handle::Take()
{
    Table& table = GetTable();
    if (table.freeSlots.empty())
    {
        table.generations.push_back(1);
        return {static_cast<uint32_t>(table.generations.size() - 1), 1};
    }
    const uint32_t slot = table.freeSlots.back();
    table.freeSlots.pop_back();
    return {slot, table.generations[slot]};
}

void Handle::Release() const
{
    if (!IsAlive())
        return;
    Table& table = GetTable();
    // A slot whose generations are used up is left alone: an old handle must never read as alive again.
    if (++table.generations[slot] != 0)
        table.freeSlots.push_back(slot);
}

bool Handle::IsAlive() const
{
    return GetTable().generations[slot] == generation;
}

void ThrowEmptyRef()
{
    throw std::logic_error("the object is gone or was never set");
}

void ThrowNotReferable()
{
    throw std::logic_error("a Ref needs a target that is Referable");
}
