#pragma once

#include "engine/tree/Endings.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <utility>

// The one T of the running game. It is made at its first use, on any thread, and ends in Frame::Finish, so
// the next test begins with a new one.
template <class T>
class ProcessWide
{
public:
    static T& Get()
    {
        T* made = instance.load(std::memory_order_acquire);
        return made ? *made : *Shared();
    }

    static std::shared_ptr<T> Shared()
    {
        const std::lock_guard lock(mutex);
        if (!owner)
        {
            owner = std::make_shared<T>();
            instance.store(owner.get(), std::memory_order_release);
            Endings::AtFinish(End);
        }
        return owner;
    }

private:
    static void End()
    {
        // Destroyed after the lock is given up: its destructor may use other instances.
        std::shared_ptr<T> ended;
        const std::lock_guard lock(mutex);
        instance = nullptr;
        ended = std::move(owner);
    }

    static inline std::mutex mutex;
    static inline std::shared_ptr<T> owner;
    static inline std::atomic<T*> instance = nullptr;
};
