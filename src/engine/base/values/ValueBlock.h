#pragma once

#include "engine/base/values/Value.h"

#include <atomic>

// What a Value larger than itself holds: its characters, its slots (two for each entry of a map) or a record
// follow this head in the same piece of memory.
struct Value::Shared
{
    std::atomic<uint32_t> holders{1};
    // Of a list: false when no slot has a block of its own, so that nothing in it needs to be released.
    bool holdsBlocks = true;
    size_t size = 0;
    union
    {
        size_t capacity; // of a list
        Shared* next;    // that waits until this list is freed
    };

    void* Content() { return this + 1; }
    Value* Slots() { return static_cast<Value*>(Content()); }

    // Whether the last holder has gone. The only holder needs no atomic write to know that.
    bool LetGo() noexcept
    {
        return holders.load(std::memory_order_acquire) == 1 ||
               holders.fetch_sub(1, std::memory_order_acq_rel) == 1;
    }
};

inline std::span<Value> Value::Slots() const
{
    return IsCounted() ? std::span(Block()->Slots(), Block()->size) : std::span<Value>();
}

struct Value::ObjectBox
{
    std::shared_ptr<const void> record;
    const std::type_info* type;
    ToWire toWire; // none for a record that is never written
};
