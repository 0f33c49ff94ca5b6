#pragma once

#include "engine/base/Log.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

// Objects used again and again; any thread. They come as their last user left them: reset what you take.
template <class T>
class Pool
{
    struct Item
    {
        T object;
        std::atomic<int> holds = 0;
    };
    struct Store
    {
        std::mutex mutex;
        std::vector<std::unique_ptr<Item>> items;
    };

public:
    // Holds one object, which goes back to the pool with its last hold.
    class Holder
    {
    public:
        Holder() = default;
        Holder(Holder&& other) noexcept = default;
        Holder& operator=(Holder&& other) noexcept
        {
            Holder old = std::move(*this);
            store = std::move(other.store);
            item = other.item;
            return *this;
        }
        ~Holder()
        {
            if (store)
                Return();
        }

        T* Get() const { return store ? &item->object : nullptr; }
        T* operator->() const { return Get(); }
        T& operator*() const { return *Get(); }
        explicit operator bool() const { return store != nullptr; }

        // One more hold on the same object.
        Holder Share() const { return store ? Holder(store, item) : Holder(); }

        // Before the end of the holder's life. A second return is logged and ignored.
        void Return()
        {
            const std::shared_ptr<Store> home = std::move(store);
            if (!home)
                Log::Error("An object was returned to its pool twice");
            else if (--item->holds == 0)
            {
                std::lock_guard lock(home->mutex);
                home->items.emplace_back(item);
            }
        }

    private:
        friend Pool;
        Holder(std::shared_ptr<Store> store, Item* item) : store(std::move(store)), item(item)
        {
            ++item->holds;
        }

        std::shared_ptr<Store> store;
        Item* item = nullptr;
    };

    Holder Take()
    {
        std::unique_ptr<Item> item;
        {
            std::lock_guard lock(store->mutex);
            if (!store->items.empty())
            {
                item = std::move(store->items.back());
                store->items.pop_back();
            }
        }
        if (!item)
            item = std::make_unique<Item>();
        return Holder(store, item.release());
    }

private:
    std::shared_ptr<Store> store = std::make_shared<Store>();
};
